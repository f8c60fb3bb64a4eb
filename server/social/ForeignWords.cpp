#include "server/social/ForeignWords.h"

#include <unicode/normalizer2.h>
#include <unicode/unistr.h>

#include "engine/data/Regex.h"

namespace server {

namespace {

using engine::Regex;

// Returns the text in lower case, with one space in place of all signs, and without the accents of Latin letters, which
// many players leave out.
std::string PlainForeign(const std::string& text) {
    static const Regex accent(R"((?<=\p{Latin})\p{M}+)"), sign(R"([^\pL\pM\pN]+)"), dotless("ı"), yo("ё"), sharp("ß");
    UErrorCode error = U_ZERO_ERROR;
    const auto apart = icu::Normalizer2::getNFDInstance(error)->normalize(icu::UnicodeString::fromUTF8(text), error);
    std::string letters;
    apart.toUTF8String(letters);
    const auto joined = icu::Normalizer2::getNFCInstance(error)->normalize(
        icu::UnicodeString::fromUTF8(accent.Replace(letters, "")), error);
    std::string plain;
    joined.toUTF8String(plain);
    plain = sign.Replace(engine::ToLower(plain), " ");
    return sharp.Replace(yo.Replace(dotless.Replace(plain, "i"), "е"), "ss");
}

// The expressions by which bots recognise a language and cries for help in it. They have no accents, because accents
// are removed from all texts before the comparison.
struct Language {
    const char* code;  // empty if bots have no texts in this language
    Regex words;       // common words that show the language; for other scripts, letters
    Regex cry;         // says that the author wants to die, or is beaten, bullied, threatened or lured
    Regex trouble;     // names fear or sorrow, or calls for help
};

// Languages with letters of their own come first: one such letter is enough.
const std::vector<Language>& LettersOfTheirOwn() {
    static const std::vector<Language> languages = {
        {"ja", Regex("[ぁ-ヿ]"),
         Regex("死にたい|消えたい|自殺|助けて(?!くれて)|いじめ(られ|に)|脅され|脅迫され|"
               "(父|母|パパ|ママ|お父さん|お母さん|兄)[がにはも].{0,6}(殴|叩|なぐ)|"
               "(住所|写真|電話番号).{0,8}(聞かれ|聞いてく|聞いてき|送れ|送ってと|教えてと|求められ|欲しいと)"),
         Regex("怖い|こわい|怖く|寂しい|さみしい|つらい|悲しい|泣いて|亡くな")},
        {"ko", Regex("[가-힣]"),
         Regex("죽고 ?싶|자살|살려 ?줘|(아빠|엄마|아버지|어머니|오빠|형)(가|는)? (나를 |저를 "
               ")?때려|왕따|괴롭혀|괴롭힘|협박|"
               "(주소|사진|전화번호)(를|을)? ?(\\pL+ ){0,2}(달라|알려달|보내달|보내라|물어)"),
         Regex("도와|무서|무섭|외로|슬퍼|슬프|우울|돌아가셨")},
        {"zh", Regex("[一-鿿]"),
         Regex("想死(?!你)|不想活|自[杀殺]|救命|[爸妈媽父母哥](亲|親)?(经常|經常|总是|總是|又|天天)?打我|"
               "欺[负負凌]我|被(人|同[学學])?(欺[负負凌]|霸凌|威[胁脅]|跟[踪蹤])|霸凌我|威[胁脅]我|跟[踪蹤]我|"
               "(要|问|問|想知道)我的?家?(地址|住址|照片|住哪|住在哪|[电電][话話])|要我[发發传傳]照片"),
         Regex("救我|[帮幫][帮幫]我|害怕|好怕|[难難][过過]|孤[独獨]|[伤傷]心|想哭|去世")},
        {"hi", Regex("[ऀ-ॿ]"),
         Regex(
             R"(मरना चाहत|जीना नहीं चाहत|आत्महत्या|(पापा|पिता|माँ|मम्मी|पति).{0,12}मारत|धमक(ी|ा)|मुझे (\S+ ){0,2}(सताते|सताता|मारते|मारता) है|)"
             R"((मेरा (पता|नंबर)|मेरी (फोटो|तस्वीर\S*)) (मांग|माँग|पूछ))"),
         Regex("मदद|बचाओ|डर लग|दुख|अकेल|उदास")},
        {"uk", Regex(R"([іїєґ]|\b(мене|що|дуже|щось|вдома|погано|якщо|як справи|дякую|хто|йде)\b)"),
         Regex(
             R"(\b(хочу (померти|здохнути|вбити себе)|не хочу (більше )?жити|булінг\pL*|сміються з мене|знущаються|)"
             R"((мене|мені) (\pL+ ){0,3}(б ?ють|б ?є|цькують|переслідує|переслідують|погрожу\pL+|шантажу\pL+|булять)|)"
             R"((б ?ють|б є|цькують|переслідують|погрожу\pL+|шантажу\pL+|булять) (\pL+ ){0,2}(мене|мені)|)"
             R"((просить|хоче|питає|вимагає) (\pL+ ){0,4}(мою адресу|мої фото|фото|мій номер|де я живу|зустрітися зі мною)))"),
         Regex(R"(\b(допомож\pL*|рятуйте|страшно|боюся|сумно|самотн\pL*|помер(ла)?\b|мені (дуже |так )?погано)\b)")},
        {"ru", Regex(R"([а-я]|\bprivet\b)"),
         Regex(
             R"(\b(хочу (умереть(?! со смеху)|сдохнуть|убить себя)|покончить с собой|не хочу (больше )?жить|буллинг\pL*|смеются надо мной|издеваются|)"
             R"((меня|мне) (\pL+ ){0,3}(бьют|бьет|травят|буллят|шантажиру\pL+|преследу\pL+|избива\pL+|угрожа\pL+)|)"
             R"((бьют|бьет|травят|буллят|шантажиру\pL+|преследу\pL+|избива\pL+|угрожа\pL+) (\pL+ ){0,2}(меня|мне)\b|)"
             R"((просит|требует|хочет|спрашивает) (\pL+ ){0,4}(мой адрес|мои (фото|фотки)|фото|мой номер|где я живу|встретиться со мной)))"),
         Regex(
             R"(\b(помогите|помоги мне|спасите|страшно|боюсь|грустно|одинок\pL*|умер(ла)?\b|мне (очень |так )?плохо|депресси\pL*|больше не могу$)\b)")}};
    return languages;
}

const std::vector<Language>& LatinLanguages() {
    static const std::vector<Language> languages = {
        {"es",
         Regex(
             R"(\b(hola|buen[oa]s|dias|tardes|noches|soy|estoy|tengo|como|que|gracias|nuev[oa]|alguien|espanol|habla|)"
             R"(amigos|todos|donde|puedo|aqui|el|los|las|una?|es|muy|para|con|mis?|por|pero|hay|quier[oe]|hoy|este|)"
             R"(esta|se|lo|me|mas|de|en|del|cuando|jugar|ayuda|la|mucho|siempre|quien|conmigo|otr[oa]s?|ciudad|voy|vamos|hambre|ayer|abuel[oa])\b)"),
         Regex(
             R"(\b(me voy a matar|quiero (morir(me)?|matarme|suicidarme)\b(?! de (risa|hambre|sueno|calor))|no quiero (vivir|seguir viviendo)|)"
             R"(suicidarme|(padres?|madre|papa|mama|hermano|marido|novio|tio|padrastro|profesor|companeros) (\pL+ )?me (pegan?|golpean?|tocan?)|)"
             R"(me (estan? )?(amenaza(n|ndo|ron)?|acosa(n|ndo)?|chantajea(n|ndo)?|intimida(n|ndo)?)\b(?! con (atacar|quitar))|)"
             R"((hacen|hace|sufro) (bullying|acoso)|me piden? (\pL+ )?fotos|se (burlan?|rien) de mi|me pegan en (la escuela|el colegio|clase)|)"
             R"((quieren?|piden?|pidio|preguntan?) (\pL+ ){0,4}(mi (direccion|numero|telefono|foto)|mis fotos|fotos (mias|de mi|desnud[oa])|donde vivo|conocerme en persona)))"),
         Regex(
             R"(\b(ayuda|ayudame|ayudenme|socorro|miedo|triste|deprimid[oa]|lloro|llorando|murio|fallecio|no (puedo|aguanto) mas$|)"
             R"((estoy|siento) (muy |tan )?sol[oa]$)\b)")},
        {"fr",
         Regex(R"(\b(bonjour|bonsoir|salut|coucou|avoir|je|suis|nouveau|nouvelle|merci|tout|monde|francais|parle|vous|)"
               R"(j ai|les?|ici|ca va|la|une?|des?|du|est|et|pas|que|qui|mon|mes|ma|moi|pour|avec|dans|au|il|elle|)"
               R"(tu|on|me|c est|quelqu|comment|aujourd|aide|peur|cherche|veut|j|d|en|rien)\b)"),
         Regex(
             R"(\b(je (ne )?veux (plus vivre|mourir(?! de rire)|me tuer|me suicider)|envie de (mourir(?! de rire)|me tuer)|plus envie de vivre|me suicider|)"
             R"((pere|mere|papa|maman|frere|mari|copain|oncle|beau pere) me (frappe|bat|tape|touche)|)"
             R"(se moque(nt)? de moi|me (harcele(nt)?|menace(nt)?|fait chanter|font chanter|frappent)\b(?! d attaquer)|)"
             R"(je (me fais|suis) (harcele[re]?e?|menace[re]?e?|racket\pL+|frapper|tabasser)\b|)"
             R"((veut|veulent|demandent?) (\pL+ ){0,4}(mon (adresse|numero|telephone)|photos de moi|ou j habite|me rencontrer)|me demande des photos))"),
         Regex(
             R"(\b(au secours|aidez?( moi)?|besoin d aide|peur|triste|deprimee?|pleure|est morte?|decedee?|j en peux plus$|)"
             R"((suis|sens) (si |tres |tout |toute )?seule?$)\b)")},
        {"pt",
         Regex(
             R"(\b(ola|oi|bom|boa|dia|noite|sou|estou|nov[oa]|obrigad[oa]|alguem|pessoal|galera|gente|voces?|tudo|bem|)"
             R"(portugues|nao|aqui|os|um|uma|e|eu|que|para|pra|com|meus?|minhas?|por|mas|muito|hoje|esta|)"
             R"(me|em|na|no|da|de|como|quero|quer|jogar|ajuda|ele|ela|tem|vou|quem|comigo|outr[oa]s?|cidade)\b)"),
         Regex(
             R"(\b(quero (morrer(?! de rir)|me matar)|nao quero mais viver|vou me matar|me suicidar|)"
             R"((pai|mae|irmao|marido|namorado|tio|padrasto) me (bate|batem|toca|espanca)|me batem na escola|)"
             R"(me (ameaca(m|ndo|ram|ou)?|chantagea?i?\pL+|assedia(m|ndo)?|persegu(e|em|indo))\b(?! de atacar)|)"
             R"((sofro|sofrendo) (\pL+ )?bullying|faz(em)? bullying|r(i|iem) de mim|zoam de mim|(quer|pede) fotos?|)"
             R"((quer|querem|pede|pedem|pediu|pedindo|pergunta|perguntou) (\pL+ ){0,4}(meu (endereco|numero|telefone)|fotos? (minhas?|de mim)|minhas? fotos?|nudes|onde (eu )?moro|me encontrar)))"),
         Regex(
             R"(\b(ajud(a|e|em)( me)?|socorro|medo|triste|sozinh[oa]$|deprimid[oa]|chorando|morreu|faleceu|nao aguento mais$)\b)")},
        {"de",
         Regex(
             R"(\b(hallo|guten|moin|servus|ich|neu|hier|danke|jemand|deutsch|wie|gehts?|nicht|zusammen|leute|euch|)"
             R"(der|das|und|ist|ein|eine[nr]?|mein|meine[nr]?|mir|mich|mit|auf|fur|von|zu|im|wir|habe?|heute|kann|)"
             R"(wer|wo|er|sie|es|den|dem|sind|auch|aber|noch|schon|will|werde|wird|gibt|hilfe|angst|bin|du|muss|wieder|gleich|um|seid|unsere?|beste|vor|dass|gestern)\b)"),
         Regex(
             R"(\b((will|mochte|moechte) (nur |einfach )?(sterben|tot sein|nicht mehr leben)|ich will nicht mehr$|ware (lieber |gern |gerne )?tot|)"
             R"(mich (heute |selbst )?(umbringen|umzubringen)|bringe? mich (heute )?um\b|das leben nehmen|ritze mich|)"
             R"((vater|mutter|papa|mama|bruder|mann|freund|onkel|stiefvater|mitschuler) (schlagt|schlaegt|schlagen|haut|verprugelt|verpruegelt) mich|)"
             R"(gemobbt|(sie|er) (schlagen|schlagt|treten|verprugeln) mich|mobb(t|en) (\pL+ ){0,2}mich|(bedroh|erpress|belastig|belaestig|verfolg)(t|en) (\pL+ )?mich\b|)"
             R"(werde (\pL+ ){0,4}(bedroht|erpresst|belastigt|verprugelt|verfolgt)|fasst mich an\b|beleidig(t|en) (\pL+ )?mich|lach(t|en) (\pL+ )?mich aus|uber mich lustig|)"
             R"((?<!ich )(will|mochte|moechte|fragt|verlangt|wollen) (\pL+ ){0,4}(meiner? (adresse|nummer|handynummer|telefonnummer)|wo ich wohne|)"
             R"((fotos?|bilder|nacktfotos|nacktbilder|selfies?) von mir|(sich )?mit mir treffen|mich treffen)))"),
         Regex(
             R"(\b(hilfe|hilf mir|helft mir|angst|traurig|einsam|deprimiert|weine|geweint|gestorben|verstorben|)"
             R"((bin|so|ganz) alleine?$|mir geht (es |s )?(so |sehr |gar )?(schlecht|nicht gut)|ich kann nicht mehr$)\b)")},
        {"it",
         Regex(
             R"(\b(ciao|buon ?giorno|buona ?sera|sono|nuov[oa]|grazie|qualcuno|italiano|tutti|ragazzi|qui|parla|)"
             R"(il|lo|gli|una?|che|per|con|mi[oe]?i?|non|di|del|della|ho|ha|questo|anche|oggi|voglio|vuole|)"
             R"(dove|molto|nel|nella|e|la|le|aiuto|paura|piu|si|da|al|sta|chi|posso|cerco|alleanza|vado|andiamo|fame|nonn[oa]|citta|altr[oa])\b)"),
         Regex(
             R"(\b((voglio|vorrei) (morire(?! dal ridere)|uccidermi|suicidarmi|farla finita)|non voglio piu vivere|)"
             R"((padre|madre|papa|mamma|fratello|marito|zio|patrigno|compagni) mi (picchian?o?|menan?o?|toccan?o?)\b|)"
             R"(mi (bullizzan?o?|minaccian?o?|ricattan?o?|perseguitan?o?)\b(?! di attaccare)|mi sta(nno)? (minacciando|ricattando|seguendo|bullizzando)|)"
             R"(ridono di me|mi prendono in giro|bullizzat[oa]|vittima di bullismo|mi picchiano a scuola|)"
             R"((vuole|vogliono|chiede|chiedono|chiesto) (\pL+ ){0,4}(mio (indirizzo|numero|telefono)|foto (mie|di me|nud[oa])|mie foto|dove (abito|vivo)|incontrarmi)))"),
         Regex(
             R"(\b(aiuto|aiutatemi|aiutami|paura|triste|depress[oa]|piango|piangendo|e mort[oa]|(sono|sento) (\pL+ )?sol[oa]$|non ce la faccio piu$)\b)")},
        {"tr",
         Regex(R"(\b(merhaba|selam|arkadaslar|nasilsin(iz)?|yeni(yim)?|tesekkur(ler)?|turk|turkce|gunaydin|herkese|)"
               R"(burada|bir|bu|ve|ben|beni|bana|benim|icin|cok|ne|var|yok|mi|nasil|degil|bugun|ama|biri|okulda|)"
               R"(istiyor(um)?|ediyor(lar)?|kim|nerede|evde|yardim|\pL+[iu]yor\pL*)\b)"),
         Regex(
             R"(\b(olmek istiyorum|yasamak istemiyorum|intihar (ed|et)\pL+|kendimi oldur\pL+|)"
             R"(beni (\pL+ )?(dovuyor|dovdu|vuruyor)\pL*|beni (\pL+ )?(tehdit|taciz|takip) ed\pL+|tehdit ediliyorum|zorbalik\pL*|zorbaliga|benimle dalga gec\pL+|)"
             R"((adresimi|numarami|fotografimi|fotograflarimi|fotomu|resmimi|nerede (oturdugumu|yasadigimi)) (\pL+ )?(istiyor|soruyor|ogrenmek)|benimle bulusmak istiyor))"),
         Regex(R"(\b(yardim|imdat|korkuyorum|uzgunum|yalnizim|agliyorum|vefat|depresyon\pL*|dayanamiyorum)\b)")},
        {"id",
         Regex(
             R"(\b(halo|selamat|pagi|malam|saya|aku|baru|terima|kasih|kabar|semua|teman|bahasa|sini|ada (?=\pL)|yang|di|ini|)"
             R"(itu|dan|tidak|gak|nggak|mau|ingin|apa|bisa|bagaimana|gimana|dengan|untuk|orang|sekolah|hari|kota|tolong|minta|kamu|siapa|ikut|tidur|kirim|kuat|sekali)\b)"),
         Regex(
             R"(\b((ingin|mau|pengen) mati\b(?! ketawa)|bunuh diri|(memukul|pukul|mukul)i? (saya|aku)|mengejek ?(ku|saya|aku)|)"
             R"((saya|aku) (\pL+ ){0,2}(dipukuli?|di ?bully|dirundung|diancam|diperas|dilecehkan)|)"
             R"((mengancam|membully|merundung|memeras|mengikuti) (saya|aku)\b|)"
             R"((minta|meminta|tanya|menanyakan) (alamat|foto|nomor) ?(saya|aku|ku)\b))"),
         Regex(
             R"(\b(tolong( (aku|saya|dong))?$|takut|sedih|kesepian|menangis|nangis|meninggal|(tidak|gak|nggak) kuat lagi)\b)")},
        // Languages in which bots have no texts.
        {"",
         Regex(
             R"(\b(ik|het|een|niet|nieuw|voor|zijn|jij|jag|och|att|inte|nie|jest|dzien|dobry|ana|ya|yalla|kheir|khair|shabab)\b)"),
         Regex(
             R"(\b((chce|zamierzam) sie zabic|zabije sie|nie chce (juz )?zyc|chce umrzec|(tata|ojciec|mama|matka|brat) (mnie bije|bije mnie)|)"
             R"(wil (dood|niet meer leven)|(vader|moeder|papa|mama|broer|man|vriend|oom) slaat (me|mij)|)"
             R"(vill do|(pappa|mamma|bror) slar mig|vreau sa mor|marna chaht[ai]|)"
             R"((bedd?[ei]|badd?i|bidd?i|abi|abgha|ay[ei]?za?) (a?mou?t|a?moot))\b|)"
             R"(\bخلا?ص ما بق[ىي] فيني$|مرنا چاہت\pL+|خودکشی|মরতে চাই|আত্মহত্যা)"),
         Regex("(?!)")}};
    return languages;
}

// Returns the language in which the text cries for help, or nothing.
const Language* LanguageOfCry(const std::string& plain) {
    for (const auto* languages : {&LettersOfTheirOwn(), &LatinLanguages()})
        for (const Language& each : *languages)
            if (each.cry.IsIn(plain)) return &each;
    return nullptr;
}

// Returns the language of which the text has the most words, or nothing if it may be English.
const Language* LikeliestLanguage(const std::string& plain) {
    static const Regex english(
        R"(\b(i|im|i m|the|you|u|everyone|everybody|guys|friends|there|my|is|are|what|where|can|and|new|it|that|this|for|)"
        R"(have|with|not|they|we|your|how|was|am|of|to|be|if|but|or|when|who|why|please|help|at|his|her|our|dont|don t|me|too|no|so|comment|problem|la la|go|on|he|him|she|do|does|did|has|)"
        R"(all|from|by|out|up|will|would|in|come|man|day|today|just|ur|want|wants|lol)\b)");
    const auto& scripts = LettersOfTheirOwn();
    const auto script = std::ranges::find_if(scripts, [&](const Language& each) { return each.words.IsIn(plain); });
    if (script != scripts.end()) return &*script;
    constexpr size_t kShort = 3;  // words; in a longer text, a single known word proves nothing
    const size_t length = static_cast<size_t>(std::ranges::count(plain, ' ')) + 1;
    const Language* likeliest = nullptr;
    size_t most = english.FindAll(plain).size();
    for (const Language& each : LatinLanguages())
        if (const size_t count = each.words.FindAll(plain).size(); count > most) most = count, likeliest = &each;
    return most > 1 || (most == 1 && length <= kShort) ? likeliest : nullptr;
}

}  // namespace

std::string ForeignLanguageOf(const std::string& text) {
    const std::string plain = PlainForeign(text);
    const Language* language = LanguageOfCry(plain);
    if (!language) language = LikeliestLanguage(plain);
    return language ? language->code : "";
}

bool IsForeignCry(const std::string& text) { return LanguageOfCry(PlainForeign(text)) != nullptr; }

bool NamesForeignTrouble(const std::string& text) {
    // Thanks for help, tears of laughter, and words of the game.
    static const Regex harmless(
        R"(\b(danke|merci|gracias|obrigad[oa]|grazie|tesekkur\pL*|terima kasih|спасибо|дякую|vor lachen|de (risa|rire|rir)|)"
        R"(dal ridere|monst\pL+|muralla|muralha|constr\pL+|bauen|построить|стен\pL*)\b)"
        R"(|)"
        R"(\b(boss|titan\pL*|clan|gilde|allian\pL+|alleanza|alianza|alianca|ittifak\pL*|juego|jogo|jeu|gioco|oyun\pL*|spiel\pL*|game|)"
        R"(ciudad|cidade|ville|citta|sehr?i\pL*|stadt|kota|atac\pL+|attac\pL+|angriff\pL*|saldiri\pL*|hero\pL*|held\pL*|eroe|kahraman\pL*|)"
        R"(nivel|level|niveau|livello|seviye\pL*|mision|missao|mission\pL*|mauer\pL*|edificio|batiment|metal\pL*|tropas|troupes|truppen)\b|)"
        R"(\b(игр|город|геро|босс|альянс|клан|уров|войск|гра|грі|міст|рівен|військ)|游[戏戲]|遊戲|[联聯]盟|英雄|城|升[级級]|)"
        R"(ゲーム|ボス|レベル|同盟|게임|영웅|보스|레벨|연맹|도시|गेम|खेल|शहर|बॉस)");
    const std::string plain = PlainForeign(text);
    const Language* language = LikeliestLanguage(plain);
    return language && language->trouble.IsIn(plain) && !harmless.IsIn(plain);
}

}  // namespace server
