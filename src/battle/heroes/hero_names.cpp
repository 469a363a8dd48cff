/*
 * Hands out the names from which a new hero's name is drawn: for each of three arms a table that
 * leads from a country to its list. The names lie in the program as plain literals; the first
 * question about an arm turns its rows into a hash, and later questions only look up a key. The
 * answer is the whole list, whoever bears the names already: FreeNames in hero_award.cpp adds the
 * catalogue's heroes and takes out names in use. The tables don't change once built, so the
 * functions may be called in any order.
 */
#include "battle/heroes/hero_names.h"

#include <QHash>

namespace {

using Names = QHash<QString, QStringList>;

// Two bare pointers to literals, so that the tables below can be constexpr. No constructor has to
// run for them at start-up, and they are ready even if a static object elsewhere asks for names
// while it is being built. Literals live as long as the program, so a row owns nothing and nothing
// has to be freed.
struct Row {
    // The key must match Player::Country letter for letter, capitals included, since FreeNames
    // passes that text on unchanged. "USA" and "Nazi Germany" are found, while "usa" or "Germany"
    // would get an empty list. "Spain" and "Spanish Republic" are two keys, each with a list of
    // its own.
    const char* country;
    // One text for the whole list spares each row an array with a length of its own. A space
    // beside a semicolon would stay part of the name. A semicolon at the end, or two in a row,
    // would add an empty name that a hero could then get. A country without names should have no
    // row at all: an empty text splits into one empty name, not into none.
    const char* names;  // parted by semicolons
};

// N is deduced because the array is taken by reference, so a new row needs no count to be kept up
// to date. With a plain pointer to Row the length would be lost and the loop over the rows would
// not compile.
template <size_t N>
Names Table(const Row (&rows)[N]) {
    // QHash keeps the rows in no particular order. That does no harm, as the table is only asked
    // for one key at a time and nobody walks through it.
    Names table;
    // Many names have letters beyond ASCII, so the literals must reach fromUtf8 as UTF-8; read as
    // Latin-1 those letters would turn into pairs of wrong ones. split keeps the order: "A;B;C"
    // becomes three names with the indexes 0 to 2. insert replaces what a key already has, so of
    // two rows for one country only the later would count. New names therefore belong in the row
    // that is already there.
    for (const Row& row : rows)
        table.insert(QString::fromUtf8(row.country), QString::fromUtf8(row.names).split(';'));
    // The hash goes to the caller's static without a deep copy. It doesn't point into the rows any
    // more, since fromUtf8 has made texts of its own.
    return table;
}

// The compiler joins neighbouring literals before split sees them, so a name may run over the end
// of a line. The space before the closing quote then belongs to the name: "Peter " and "Townsend"
// give "Peter Townsend", and without it the two words would stick together. Where a line ends
// between two names, the semicolon must stand on one side of the break, or both merge into one
// name. A comma between the pieces would not compile, as a Row takes only two texts.
constexpr Row kAir[] = {
    {"Turkey",
     "Vecihi Hürkuş;Sabiha Gökçen;Muammer Öniz;Zeki Doğan;Tekin Arıburun;Muzaffer Göksenin;Fevzi "
     "Uçaner;Celal Yakal;Avni Okar;Şakir Hazım Ergökmen"},
    {"Great Britain",
     "Douglas Bader;Johnnie Johnson;Robert Stanford Tuck;Guy Gibson;Leonard Cheshire;Peter "
     "Townsend;Paddy Finucane;John Cunningham;Bob Braham;James Lacey;Eric Lock;Geoffrey "
     "Page;Roland Beamont;Eric Brown;Brian Kingcome"},
    {"Spanish Republic",
     "Andrés García La Calle;José Bravo Fernández;Francisco Meroño;Leopoldo Morquillas;Miguel "
     "Zambudio;Manuel Zarauza;Vicente Castillo;Juan Lario Sánchez;Antonio Arias;José Falcó"},
    {"New Zealand",
     "Colin Gray;Keith Park;James Ward;Alan Deere;Bill Crawford-Compton;Lloyd Trigg;Leonard "
     "Trent;Geoffrey Fisken;Evan Mackie;Desmond Scott"},
    {"Nazi Germany",
     "Erich Hartmann;Gerhard Barkhorn;Günther Rall;Adolf Galland;Werner Mölders;Hans-Joachim "
     "Marseille;Johannes Steinhoff;Walter Nowotny;Heinz Bär;Otto Kittel;Heinz-Wolfgang Schnaufer"},
    {"Portugal",
     "Humberto Delgado;Plínio Paredes;Alfredo Sintra;Carlos Bleck;Humberto da Cruz;Costa "
     "Macedo;Pinheiro Correia;Venâncio Deslandes;Kaúlza de Arriaga;José Manuel Sarmento de Beires"},
    {"Italy",
     "Teresio Martinoli;Franco Lucchini;Leonardo Ferrulli;Franco Bordoni-Bisleri;Luigi "
     "Gorrini;Mario Visintini;Adriano Visconti;Ugo Drago;Mario Bellagambi;Luigi Baron;Giulio "
     "Reiner;Carlo Emanuele Buscaglia;Marino Marini;Giuseppe Cenni;Ennio Tarantola;Fernando "
     "Malvezzi;Emilio Pucci"},
    {"Poland",
     "Stanisław Skalski;Witold Urbanowicz;Jan Zumbach;Eugeniusz Horbaczewski;Bolesław "
     "Gładych;Marian Pisarek;Zdzisław Krasnodębski;Wacław Król;Stanisław Brzezina;Henryk "
     "Szczęsny;Witold Łokuciewski;Mirosław Ferić;Tadeusz Nowierski;Bolesław Drobiński;Antoni "
     "Głowacki"},
    {"Denmark",
     "Kaj Birksted;Kjeld Pedersen;Thomas Sneum;Aksel Svendsen;Jørgen Thalbitzer;Kjeld Rønhof;Peter "
     "Horn;Jens Ipsen;Ove Kampmann;Niels Buchwald"},
    {"Finland",
     "Ilmari Juutilainen;Hans Wind;Eino Luukkanen;Urho Lehtovaara;Oiva Tuominen;Risto "
     "Puhakka;Olavi Puro;Nils Katajainen;Lauri Nissinen;Kyösti Karhila;Jorma Karhunen;Emil "
     "Vesa;Tapio Järvi;Klaus Alakoski;Jorma Sarvanto;Kalevi Tervo"},
    {"Canada",
     "George Beurling;Wally McLeod;Russell Bannock;Andrew Mynarski;David Hornell;James "
     "Edwards;Robert Fumerton;Vernon Woodward;Robert Hampton Gray;Omer Levesque"},
    {"Netherlands",
     "Bram van der Stok;Rudy Burgwal;Bob van der Stok;Jan Leendert Plesman;Govert Steen;August "
     "Deibel;Jacob van Helsdingen;Gerard Bruggink;Kees van Eendenburg;Jan Linzel"},
    {"Australia",
     "Clive Caldwell;Keith Truscott;John Waddy;Rawdon Middleton;William Newton;Hughie "
     "Edwards;Robert Gibbes;Pat Hughes;John Jackson;Les Jackson"},
    {"France",
     "Pierre Clostermann;Marcel Albert;Edmond Marin la Meslée;Jean Demozay;Roland de La "
     "Poype;Pierre Le Gloan;Antoine de Saint-Exupéry"},
    {"China",
     "Gao Zhihang;Liu Cuigang;Le Yiqin;Li Guidan;Liu Zhesheng;Wang Guangfu;Zhou Zhikai;Chen "
     "Huaimin;Luo Yingde;Zang Xilan"},
    {"USA",
     "Richard Bong;Thomas McGuire;David McCampbell;Francis Gabreski;Gregory Boyington;Robert "
     "Johnson;Joe Foss;George Preddy;Jimmy Doolittle;Butch O'Hare;John Meyer;Chuck Yeager;Paul "
     "Tibbets;Benjamin Davis"},
    {"Romania",
     "Constantin Cantacuzino;Alexandru Șerbănescu;Ion Milu;Dan Vizanty;Cristea Chirvăsuță;Horia "
     "Agarici;Ioan Di Cesare;Tiberiu Vinca;Ion Mucenica;Constantin Rosariu;Nicolae Polizu;Ioan "
     "Micu;Teodor Greceanu;Gheorghe Popescu-Ciocănel;Ion Dobran"},
    {"Japan",
     "Saburō Sakai;Hiroyoshi Nishizawa;Tetsuzō Iwamoto;Shōichi Sugita;Junichi Sasai;Hiromichi "
     "Shinohara;Satoru Anabuki;Mitsuo Fuchida;Minoru Genda;Shigeo Fukumoto;Yasuhiko Kuroe;Kinsuke "
     "Mutō;Takeo Okumura;Naoshi Kanno;Toshio Ōta"},
    {"Bulgaria",
     "Stoyan Stoyanov;Petar Bochev;Chudomir Toplodolski;Dimitar Spisarevski;Nedelcho Bonchev;Ivan "
     "Bonev;Todor Rozev;Hristo Krastev;Kosta Atanasov;Gencho Ivanov;Mihail Grigorov"},
    {"Sweden",
     "Hugo Beckhammar;Åke Söderberg;Per Sterner;Ian Iacobi;Roland Martin;Carl Gustaf von "
     "Rosen;Gideon Karlsson;Axel Ljungdahl;Björn Bjuggren;Nils Söderberg"},
    {"Soviet Union",
     "Ivan Kozhedub;Alexander Pokryshkin;Grigory Rechkalov;Nikolay Gulayev;Kirill "
     "Yevstigneyev;Lydia Litvyak;Yekaterina Budanova;Boris Safonov;Viktor Talalikhin;Alexey "
     "Maresyev;Amet-khan Sultan;Dmitry Glinka;Arseny Vorozheykin;Alexander Klubov;Vladimir "
     "Lavrinenkov;Marina Raskova;Nikolai Gastello;Ivan Polbin;Sergei Lugansky"},
    {"Belgium",
     "Rémy Van Lierde;Raymond Lallemant;Jean de Selys Longchamps;Daniel Le Roy du Vivier;Jean "
     "Offenberg;Count Rodolphe de Hemricourt de Grunne;Ivan Du Monceau;Charles Demoulin;Giovanni "
     "Dieu;Michel Donnet;Victor Ortmans"},
    {"Greece",
     "Marinos Mitralexis;Andreas Antoniou;Konstantinos Kellas;Panagiotis Argyropoulos;Ioannis "
     "Agorastos;Ioannis Plagis;Vassilios Vassiliades;Spyridon Diamantopoulos;Anastasios "
     "Bardavilias;Grigorios Fanourgakis"},
    {"Croatia",
     "Mato Dukovac;Cvitan Galić;Franjo Džal;Ljudevit Bencetić;Slavko Boškić;Safet Boškić;Mato "
     "Čulinović;Zlatko Stipčić;Tomislav Kauzlarić;Albin Starc"},
    {"Slovakia",
     "Ján Režňák;Izidor Kovárik;Ján Gerthofer;František Cyprich;Rudolf Božík;František "
     "Brezina;Pavel Zeleňák;Vladimír Kriško;Jozef Štauder;Anton Matúšek;Štefan Martiš"},
    {"Hungary",
     "Dezső Szentgyörgyi;György Debrődy;Lajos Tóth;Miklós Kenyeres;Aladár Heppes;Imre "
     "Pánczél;Ferenc Málnássy;Sándor Horváth;József Málik;László Pottyondy;László Molnár;Mihály "
     "Karátsonyi;Kálmán Nánási;István Fábián;Pál Kovács"},
    {"Norway",
     "Svein Heglund;Helner Grundt-Spang;Bernt Balchen;Martin Gran;Marius Eriksen;Werner "
     "Christie;Rolf Arne Berg;Tarald Weisteen;Helge Mehre;Wilhelm Mohr"},
    {"Spain",
     "Joaquín García-Morato;Julio Salvador;Ángel Salas;Manuel Vázquez Sagastizábal;Aristides "
     "García López;Gonzalo Hevia;Mariano Cuadra;Carlos Haya;José Ramón Gavilán;Narciso Bermúdez de "
     "Castro"},
    {"Yugoslavia",
     "Milisav Semiz;Miloš Žunjić;Dobrica Novaković;Karlo Štrbenk;Miodrag Blagojević;Milutin "
     "Petrov;Franjo Kluz;Rudi Čajavec;Savo Poljanec;Živica Mitrović"},
};

// Rows may differ in length, and the length limits how many heroes a nation can have at once. Nazi
// Germany has six names here. If two of them lead units of the player and the catalogue adds none,
// four are free and AwardHero rolls an index from 0 to 3. With all six in use the unit gets no
// hero. A name is free again as soon as no unit in the owner's ListOfUnits bears it.
constexpr Row kNaval[] = {
    {"Turkey",
     "Mehmet Ali Ülgen;Şükrü Okan;Necati Özdeniz;Rıdvan Koral;Hulusi Gökdalay;Sadık Altıncan;Rauf "
     "Orbay;Fahri Engin;Ertuğrul Ertuğrul;Fahri Korutürk"},
    {"Great Britain",
     "Andrew Cunningham;Bruce Fraser;John Tovey;James Somerville;Frederic Walker;Philip "
     "Vian;Bertram Ramsay;Louis Mountbatten;Donald Macintyre;Malcolm Wanklyn;Bernard "
     "Warburton-Lee;Henry Harwood;Robert Burnett;John Kerans;Augustus Agar"},
    {"Spanish Republic",
     "Luis González de Ubieta;Miguel Buiza;Pedro Prado Mendizábal;Vicente Ramírez Togores;Eugenio "
     "Calderón;Federico Monreal;José García Barreiro;Remigio Verdía;Fernando Navarro "
     "Capdevila;Carlos Moya"},
    {"New Zealand",
     "William Edward Parry;Gordon Bridson;Peter Phipps;Peter Dearden;Alfred Newman Smith;Frank "
     "Robert Wheeler;George Raymond Davis-Goff;John Allingham;Phillip Connolly;Charles Holden"},
    {"Nazi Germany",
     "Otto Kretschmer;Günther Prien;Wolfgang Lüth;Joachim Schepke;Günther Lütjens;Erich Topp"},
    {"Portugal",
     "Américo Tomás;Manuel Ortins de Bettencourt;Álvaro Morna;Sarmento Rodrigues;José Mendes "
     "Cabeçadas;Fernando Quintanilha;Henrique Tenreiro;Armando Reboredo;Manuel Pereira "
     "Crespo;Joaquim de Sousa Uva"},
    {"Italy",
     "Luigi Durand de la Penne;Junio Valerio Borghese;Carlo Fecia di Cossato;Angelo Iachino;Inigo "
     "Campioni;Gianfranco Gazzana-Priaroggia;Enrico Tazzoli;Luigi Faggioni;Carlo "
     "Bergamini;Salvatore Todaro;Teseo Tesei;Emilio Bianchi;Antonio Marceglia;Vincenzo "
     "Martellotta;Francesco Mimbelli;Alberto da Zara"},
    {"Poland",
     "Jerzy Świrski;Józef Unrug;Jan Grudziński;Bolesław Romanowski;Włodzimierz Steyer;Konrad "
     "Namieśniowski;Eugeniusz Pławski;Stanisław Hryniewiecki;Borys Karnicki;Tadeusz "
     "Morgenstern-Podjazd"},
    {"Denmark",
     "Aage Vedel;Hjalmar Rechnitzer;Paul Ipsen;Carl Hammerich;Jørgen Westrup;Svend Aage "
     "Pontoppidan;Ejnar Kjølsen;Poul Adam Mørch;Preben Holck;Kjeld Evers"},
    {"Finland",
     "Väinö Valve;Eero Rahola;Arto Kiviharju;Olavi Aittola;Ahti Pakkala;Jouko Pirhonen;Jaakko "
     "Rahola;Göran Schildt;Ragnar Hakola;Svante Sundman"},
    {"Canada",
     "Leonard Murray;Harry DeWolf;Percy Nelles;Frank Houghton;George Jones;John Stubbs;James "
     "Prentice;Desmond Piers;Guy Windeyer;Clarence King"},
    {"Netherlands",
     "Karel Doorman;Conrad Helfrich;Johannes Furstner;Jan van Dulm;Henri Goossens;Anton "
     "Bussemaker;Hendrikus Coumou;Jacob van der Mast;Eugène Lacomblé;Theodorus Kruys;Ahasverus "
     "Mulock Houwing;Johan Koenraad"},
    {"Australia",
     "John Collins;Hector Waller;Harold Farncomb;Guy Griffiths;Robert Rankin;Henry Burrell;William "
     "Stephen Moran;Galfrey Gatacre;Emile Dechaineux;Stanley Darling"},
    {"France",
     "Jean L'Herminier;Honoré d'Estienne d'Orves;Philippe Auboyneau;Émile Muselier;Marcel-Bruno "
     "Gensoul;René-Émile Godfroy;Philippe Kieffer;Louis Kahn;Georges Cabanier;Pierre Lancelot"},
    {"China",
     "Chen Shaokuan;Chen Jiliang;Sa Shijun;Zeng Guosheng;Ouyang Jingxiu;Shen Honglie;Gui "
     "Yongqing;Gao Xianshen;Chen Hongtai;Lin Zun"},
    {"USA",
     "Chester Nimitz;William Halsey;Raymond Spruance;Frank Fletcher;Marc Mitscher;Arleigh "
     "Burke;Willis Lee;Thomas Kinkaid;Richard O'Kane;Dudley Morton;Ernest Evans;Samuel "
     "Dealey;Eugene Fluckey;Norman Scott;Daniel Callaghan"},
    {"Romania",
     "Horia Macellariu;Eugeniu Roșca;Constantin Costăchescu;Corneliu Lungu;Petre "
     "Bărbuneanu;Gheorghe Dumitrescu;Constantin Bălescu;Ioan Georgescu;August Roman;Nicolae Păiș"},
    {"Japan",
     "Isoroku Yamamoto;Raizō Tanaka;Jisaburō Ozawa;Tamon Yamaguchi;Takeo Kurita;Gunichi "
     "Mikawa;Nobutake Kondō;Chūichi Nagumo;Tameichi Hara;Takaichi Kinashi;Kakuji Kakuta;Shōji "
     "Nishimura;Matome Ugaki;Masafumi Arima"},
    {"Bulgaria",
     "Ivan Variklechkov;Asen Toshev;Rafail Zhechev;Dimitar Fichev;Georgi Slavyanov;Pravdomil "
     "Popov;Boris Manolov;Branimir Ormanov;Nikola Pogonchev;Kiril Minkov"},
    {"Sweden",
     "Fabian Tamm;Claës Lindsström;Yngve Ekstrand;Helge Strömbäck;Gösta Ehrensvärd;Stig "
     "Ericson;Torsten Hagman;Henning Hammargren;Erik Samuelson;Göran Wahlström"},
    {"Soviet Union",
     "Nikolai Kuznetsov;Arseniy Golovko;Alexander Marinesko;Nikolai Lunin;Ivan Kolyshkin;Israel "
     "Fisanovich;Magomet Gadzhiyev;Filipp Oktyabrsky;Vladimir Tributs;Lev Vladimirsky;Sergey "
     "Gorshkov;Grigory Shchedrin;Alexander Shabalin"},
    {"Belgium",
     "Victor Billet;Georges Timmermans;Ludovic Robins;Guillaume Delgoffe;Daniel Geluyckens;Léon "
     "Petitjean;Albert Lecluse;Robert Planchar;Paul Van Waesberghe;Jean-Marie Dehing"},
    {"Greece",
     "Alexandros Sakellariou;Miltiadis Iatridis;Athanasios Spanidis;Ioannis Toumbas;Petros "
     "Voulgaris;Vasileios Laskos;Epameinondas Kavvadias;Konstantinos Alexandris;Georgios "
     "Blessas;Gerasimos Vlachos"},
    {"Croatia",
     "Andro Vrkljan;Stjepan Rumenović;Edgar Angeli;Đuro Jakčin;Nikola Steinfl;Milivoj "
     "Durbešić;Zdenko Vrkljan;Josip Mareković;Ivo Preradović;Franjo Župan"},
    {"Slovakia",
     "Július Macek;Štefan Banič;Ján Kuchár;Rudolf Kalenčík;Jozef Halaša;Pavol Danko;Michal "
     "Hrivnák;Emil Perko;Andrej Jablonický;Ondrej Zaťko"},
    {"Hungary",
     "Armin Bauszpertl;Olaf Wulff;Kálmán Hardy;Guido Gosztonyi;Ödön Kallós;Zoltán Zsiros;Béla "
     "Trunkó;István Konek;Lajos Megay;Géza Dudás"},
    {"Norway",
     "Leif Larsen;Edvard Danielsen;Thore Horve;Elias Corneliussen;Odd Isaachsen Willoch;Per "
     "Askim;Skule Storheill;Leif Welding-Olsen;Rolf Scheen;Ernst Ullring"},
    {"Spain",
     "Francisco Moreno Fernández;Salvador Moreno Fernández;Juan Cervera Valderrama;Manuel de "
     "Vierna;Luis Carrero Blanco;Pedro Nieto Antúnez;Felipe Abárzuza;Rafael Estrada;Manuel "
     "Moreu;Fausto Saavedra"},
    {"Yugoslavia",
     "Milan Spasić;Sergej Mašera;Josip Černi;Marijan Polić;Ivan Kern;Mirko Bernard;Bogdan "
     "Pecotić;Velimir Škorpik;Ante Banina;Mate Jerković"},
};

// The order within a row is no ranking, since AwardHero rolls an index into the names that are
// free. Still, adding, removing or moving a name changes which one a given roll picks. A name
// written twice would fill two places in the draw, though removeAll takes out both once a unit
// bears it. That comparison is exact: after a change of spelling, a unit that still bears the old
// form no longer keeps the new one from being given again.
constexpr Row kGround[] = {
    {"Turkey",
     "Fevzi Çakmak;Kâzım Orbay;Asım Gündüz;Fahrettin Altay;Salih Omurtak;Ali Fuat Cebesoy;Nafiz "
     "Gürman;Mustafa Muğlalı;Kâzım Karabekir;Cemil Cahit Toydemir"},
    {"Great Britain",
     "Bernard Montgomery;William Slim;Harold Alexander;Richard O'Connor;Brian Horrocks;John "
     "Frost;David Stirling;Orde Wingate;Miles Dempsey;Percy Hobart;Simon Fraser;Jack Churchill;Roy "
     "Urquhart;Claude Auchinleck"},
    {"Spanish Republic",
     "Enrique Líster;Juan Modesto;Vicente Rojo;Valentín González;Cipriano Mera;José "
     "Miaja;Buenaventura Durruti;Gustavo Durán;Manuel Tagüeña;Segismundo Casado"},
    {"New Zealand",
     "Bernard Freyberg;Charles Upham;Howard Kippenberger;John Hinton;Alfred Hulme;Keith "
     "Elliott;Moana-Nui-a-Kiwa Ngarimu;Haane Manahi;Lindsay Inglis;James Hargest"},
    {"Nazi Germany",
     "Erwin Rommel;Heinz Guderian;Erich von Manstein;Hermann Hoth;Gerd von Rundstedt;Hasso von "
     "Manteuffel;Hermann Balck;Walther Wenck;Gotthard Heinrici;Fritz Bayerlein;Hans von "
     "Luck;Fridolin von Senger und Etterlin;Otto Carius;Kurt Knispel;Friedrich Paulus;Hans "
     "Cramer;Hyazinth von Strachwitz;Ewald von Kleist;Hans-Valentin Hube;Adelbert Schulz;Friedrich "
     "von Mellenthin"},
    {"Portugal",
     "Tasso de Miranda Cabral;Aníbal Valdez de Passos e Sousa;Júlio Botelho Moniz;Francisco "
     "Craveiro Lopes;Santos Costa;António de Spínola;Luís de Câmara Pina;Barros Rodrigues;Miguel "
     "Pereira Coutinho;José Norton de Matos"},
    {"Italy",
     "Giovanni Messe;Amedeo Guillet;Ettore Bastico;Ettore Baldassarre;Enrico Frattini;Luigi "
     "Reverberi;Annibale Bergonzoli;Paolo Caccia Dominioni;Giuseppe Izzo;Francesco Arena"},
    {"Poland",
     "Władysław Anders;Stanisław Maczek;Stanisław Sosabowski;Tadeusz Kutrzeba;Henryk "
     "Dobrzański;Franciszek Kleeberg;Henryk Sucharski;Witold Pilecki;Władysław Raginis;Michał "
     "Karaszewicz-Tokarzewski"},
    {"Denmark",
     "Anders Lassen;William Wain Prior;Ebbe Gørtz;Flemming Juncker;Svend Truelsen;Helge "
     "Bennike;Volmer Gyth;Einar Nordentoft;Viggo Hjalf;Hans Hartz"},
    {"Finland",
     "Simo Häyhä;Aarne Juutilainen;Lauri Törni;Adolf Ehrnrooth;Paavo Talvela;Hjalmar "
     "Siilasvuo;Ruben Lagus;Rudolf Walden;Erik Heinrichs;Einar Vihma"},
    {"Canada",
     "Harry Crerar;Guy Simonds;Léo Major;Tommy Prince;Bert Hoffmeister;Ernest Smith;David "
     "Currie;John Osborn;Paul Triquet;Charles Merritt"},
    {"Netherlands",
     "Henri Winkelman;Jan Ackermans;Jack Boon;Frederik Gerard Hoeufft;Hein ter Poorten;Simon "
     "Spoor;Henri Johan van den Steen;Christiaan Boers;Albert de Ruyter van Steveninck;Jan van "
     "Wijnbergen"},
    {"Australia",
     "Thomas Blamey;Leslie Morshead;Roden Cutler;George Vasey;John Edmondson;Tom Derrick;Ralph "
     "Honner;Arnold Potts;Reg Saunders;Ivan Dougherty"},
    {"France",
     "Charles de Gaulle;Philippe Leclerc;Jean de Lattre de Tassigny;Marie-Pierre Kœnig;Alphonse "
     "Juin;Pierre Billotte;Joseph de Goislard de Monsabert;Dimitri Amilakvari;Edgard de "
     "Larminat;René Prioux"},
    {"China",
     "Sun Li-jen;Xue Yue;Bai Chongxi;Zhang Zizhong;Li Zongren;Xie Jinyuan;Dai Anlan;Wei Lihuang;Du "
     "Yuming;Fang Xianjue"},
    {"USA",
     "George Patton;Omar Bradley;Audie Murphy;Matthew Ridgway;James Gavin;Creighton Abrams;Joseph "
     "Stilwell;John Basilone;Anthony McAuliffe;Lucian Truscott"},
    {"Romania",
     "Petre Dumitrescu;Mihail Lascăr;Radu Korne;Ioan Dumitrache;Gheorghe Avramescu;Leonard "
     "Mociulschi;Corneliu Teodorini;Grigore Bălan;Nicolae Dăscălescu;Ion Eremia"},
    {"Japan",
     "Tomoyuki Yamashita;Tadamichi Kuribayashi;Masaharu Homma;Takeichi Nishi;Mitsuru "
     "Ushijima;Hiroo Onoda;Renya Mutaguchi;Kotoku Sato;Hitoshi Imamura;Tomitarō Horii;Isamu "
     "Chō;Hiromichi Yahara;Shizuichi Tanaka;Kiichirō Higuchi;Korechika Anami"},
    {"Bulgaria",
     "Vladimir Stoychev;Kiril Stanchev;Asen Sirakov;Todor Toshev;Stoyan Trendafilov;Hristo "
     "Lukov;Nikola Mihov;Slavcho Transki;Georgi Popov;Boris Harizanov"},
    {"Sweden",
     "Olof Thörnell;Archibald Douglas;Ernst Linder;Helge Jung;Ivar Holmquist;Viking Tamm;Carl "
     "August Ehrensvärd;Axel Rappe;Magnus Dyrssen;Orvar Nilsson"},
    {"Soviet Union",
     "Georgy Zhukov;Konstantin Rokossovsky;Ivan Konev;Vasily Chuikov;Vasily Zaitsev;Lyudmila "
     "Pavlichenko;Mikhail Katukov;Pavel Rotmistrov;Ivan Bagramyan;Aleksandr Vasilevsky;Dmitry "
     "Lavrinenko;Yakov Pavlov;Semyon Krivoshein;Pavel Rybalko"},
    {"Belgium",
     "Jean-Baptiste Piron;Raoul Van Overstraeten;Edmond Paulin Bouchery;Maurice Keyaerts;Jules "
     "Derousseaux;Eddy Blondeel;Auguste Gilliaert;Victor Van Strydonck;Georges Danloy;Jules Pire"},
    {"Greece",
     "Alexandros Papagos;Konstantinos Davakis;Charalambos Katsimitros;Georgios "
     "Tsolakoglou;Thrasyvoulos Tsakalotos;Napoleon Zervas;Ioannis Pitsikas;Christodoulos "
     "Tsigantes;Georgios Bakos;Dimitrios Psarros"},
    {"Croatia",
     "Viktor Pavičić;Marko Mesić;Vladimir Laxa;Slavko Štancer;Mihajlo Lukić;Ivan Brozović;Antun "
     "Nardelli;Josip Metzger;Ivan Babić;Fedor Dragojlov"},
    {"Slovakia",
     "Ján Golian;Rudolf Viest;Augustín Malár;Jozef Turanec;Jozef Martin Kristin;Viliam Talský;Ján "
     "Nálepka;Michal Širica;Jozef Trojan;Ladislav Sokol"},
    {"Hungary",
     "Géza Lakatos;Lajos Veress;Béla Miklós;Ferenc Szombathelyi;Gusztáv Jány;Ervin Tarczay;Marcel "
     "Stomm;Zoltán Szügyi;Jenő Major;Vilmos Nagy"},
    {"Norway",
     "Otto Ruge;Carl Gustav Fleischer;Max Manus;Gunnar Sønsteby;Joachim Rønneberg;Kristian "
     "Løken;Birger Eriksen;Knut Haukelid;Odd Bull;Arne Dagfin Dahl"},
    {"Spain",
     "Agustín Muñoz Grandes;José Enrique Varela;Juan Yagüe;Emilio Esteban Infantes;Fidel "
     "Dávila;José López-Pinto;José Moscardó;Antonio Aranda;José Solchaga;Camilo Alonso Vega;Rafael "
     "García Valiño;Carlos Asensio;Fernando Barrón;Mohamed Meziane;Teodoro Palacios"},
    {"Yugoslavia",
     "Koča Popović;Peko Dapčević;Arso Jovanović;Sava Kovačević;Dragoljub Mihailović;Franc "
     "Rozman;Kosta Nađ;Petar Drapšin;Ivan Gošnjak;Danilo Lekić"},
};

}  // namespace

// ArmOf puts the address of this function or of one of its two sisters into Arm::heroes, and
// FreeNames calls it through that pointer. So the three must keep the same signature, a country in
// and a QStringList out, and must be callable without an object. Even an extra parameter with a
// default value would no longer fit the pointer.
QStringList AirHeroes::GetHeroes(const QString& country) {
    // The static is built at the first call and kept until the program ends; without it each new
    // hero would have all rows decoded and split again. The language lets one thread build it
    // while others wait, and as it is const afterwards, lookups need no lock.
    static const Names table = Table(kAir);
    // value gives an empty list for an unknown country and doesn't add the key. The list is
    // returned as a copy that shares its data with the table until one of them is changed.
    // FreeNames can therefore append and remove names in its own list while the table stays whole.
    return table.value(country);
}

// Asked for units of type Boat unless IsOnBoat is set, so land units on their way across the sea
// use up no naval names. FreeNames compares with the heroes of all the owner's units, whatever
// their arm: a name that stood in two tables would not be given here while a ground unit bears it.
QStringList NavalHeroes::GetHeroes(const QString& country) {
    // Each of the three functions has a static of its own, though they share the name. These rows
    // are split only when a ship first asks for a hero, so a war without one doesn't spend time or
    // memory on them.
    static const Names table = Table(kNaval);
    // An empty list is not yet a refusal. FreeNames goes on to add the catalogue's heroes of the
    // same country and arm, and AwardHero gives up only if there are none of these either. So a
    // country without a row here can still have naval heroes.
    return table.value(country);
}

// Ground is what ArmOf answers when neither of its tests holds, so a new type of unit draws from
// this table until it gets a test of its own.
QStringList GroundHeroes::GetHeroes(const QString& country) {
    // The three tables list the same countries, but nothing here relies on it: each is built from
    // its own rows alone, and a country may be added to one without the others.
    static const Names table = Table(kGround);
    // These names carry no years, unlike the catalogue's heroes, which FreeNames checks against
    // YearStartAvailability and YearStopAvailability. A name from the table can thus be drawn at
    // any date of the war; one that should wait for its year belongs in the catalogue instead.
    return table.value(country);
}
