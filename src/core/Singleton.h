#pragma once

// A service that exists once and survives scene changes. The first component of its class becomes the instance. Every
// later one removes itself: with its whole object, unless the instance is on that object, too.
template <class T>
class Singleton : public Component {
public:
    static const Handle<T>& Instance() { return instance_; }

    // A derived class that overrides this function calls it first, and does nothing more if IsInstance() returns false:
    // the component is then a duplicate and has been destroyed.
    void OnCreate() override {
        if (!instance_) {
            instance_ = static_cast<T*>(this);
            Owner().KeepAcrossScenes();
        } else if (instance_.Get() != this) {
            if (&Owner() == &instance_->Owner())
                DestroyNow();
            else
                Owner().DestroyNow();
        }
    }

protected:
    bool IsInstance() const { return instance_.Get() == this; }

    // Returns the instance. Creates it if no scene has brought it: some services are needed everywhere.
    static T& Current() {
        if (!instance_) SceneObject::Create(T::StaticClass().Name())->template AddComponent<T>();
        return *instance_;
    }

private:
    static inline Handle<T> instance_;
};

// A service that exists once in its scene. A duplicate destroys its whole object.
template <class T>
class MonoSingleton : public Component {
public:
    static const Handle<T>& Instance() { return instance_; }

    void OnCreate() final {
        if (instance_) return Owner().DestroyNow();
        instance_ = static_cast<T*>(this);
        OnAwake();
    }
    void OnDestroy() final {
        if (instance_.Get() != this) return;
        instance_ = nullptr;
        OnEnd();
    }

protected:
    virtual void OnAwake() {}
    virtual void OnEnd() {}

private:
    static inline Handle<T> instance_;
};

// A service that SingleManager can reset.
class ISingleInit {
public:
    virtual ~ISingleInit() = default;
    virtual void Init() = 0;  // puts the service into the state that it has after a fresh login
};

// Resets all services of the class Single when the player logs in again.
class SingleManager {
public:
    static void AddSingle(ISingleInit& single) { singles_.push_back(&single); }
    static void InitSingles() {
        for (size_t i = 0; i < singles_.size(); ++i) singles_[i]->Init();
    }

private:
    static inline std::vector<ISingleInit*> singles_;
};

// A service without a scene object, made when it is first used and kept to the end.
template <class T>
class Single : public Object, public ISingleInit {
public:
    static T* Instance() {
        static T* instance = [] {
            static T single;
            SingleManager::AddSingle(single);
            return &single;
        }();
        return instance;
    }
    void Init() override {}
};
