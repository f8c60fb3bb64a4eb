# Writes all shaders into one source file, so that the program needs no files to draw.
# cmake -DOUTPUT=FILE -DSHADERS="A.glsl;B.glsl" -P embed_shaders.cmake
set(source "#include \"engine/render/Shader.h\"\n\nnamespace engine {\n\n")
string(APPEND source "std::span<const ShaderFile> ShaderFiles() {\n    static constexpr ShaderFile files[] = {\n")
foreach(file IN LISTS SHADERS)
  file(READ ${file} text)
  get_filename_component(name ${file} NAME_WE)
  string(APPEND source "{\"${name}\", R\"glsl(${text})glsl\"},\n")
endforeach()
string(APPEND source "    };\n    return files;\n}\n\n}  // namespace engine\n")
file(WRITE ${OUTPUT} "${source}")
