/** The Pages of the demo and what they sell. Pictures are named as in media/. */
interface DemoPage {
  /**
   * Serves as the Page's handle too, and as 'page:' plus the key in ids. It must be unique, or a
   * later Page would take the earlier one's place there.
   */
  key: string;
  /**
   * A key of PEOPLE. The owner is also written as a member with the role OWNER, and is left out of
   * the Page's followers.
   */
  owner: string;
  /**
   * Other members by their key in PEOPLE. The owner does not belong here, since an entry would
   * override the OWNER role.
   */
  team?: Record<string, 'ADMIN' | 'EDITOR' | 'MODERATOR'>;
  name: string;
  /**
   * Written to the database as it stands, so a new value has to be one that the pages table
   * accepts.
   */
  category: 'BOUTIQUE' | 'MARQUE' | 'INFLUENCEUR' | 'PROFESSIONNEL' | 'MEDIA';
  /**
   * The Page's own subscription, separate from the FREE or PREMIUM of the person who owns it.
   */
  tier: 'FREE' | 'PRO' | 'BUSINESS' | 'BRAND';
  /**
   * Left out, the Page is written as UNVERIFIED.
   */
  verified?: boolean;
  description: string;
  /**
   * Stored with country and street as one address object, not in columns of their own.
   */
  city: string;
  country: string;
  street: string;
  /**
   * Written the local way, without a country code, unlike the phones in people.ts.
   */
  phone: string;
  /**
   * A file name in media/ without .jpg. It is stored in the profile-media bucket, as is the cover.
   */
  avatar: string;
  /**
   * May be shared: 'soleils' serves two Pages and one person, and is uploaded just once.
   */
  cover: string;
  /**
   * A hex colour for the Page's settings. Without one the settings row is still written, with
   * null.
   */
  colour?: string;
  /**
   * Free words in French, unlike the fixed codes of category.
   */
  tags: string[];
  /**
   * A Page without a code gets no row in page_follow_codes, rather than an empty one.
   */
  followCode?: string;
}

/**
 * Order matters: the first Page was created 80 days ago and each next one 5 days later, down to 45
 * for the eighth. The place also decides who follows it, so a Page put in the middle changes the
 * followers of those after it. Add new ones at the end.
 */
export const PAGES: DemoPage[] = [
  {
    key: 'lacasekarite',
    owner: 'aminata',
    team: { fatou: 'EDITOR' },
    name: 'La Case Karité',
    category: 'BOUTIQUE',
    tier: 'PRO',
    verified: true,
    description:
      'Beurres et savons du nord ivoirien, achetés au juste prix aux femmes de Korhogo. Livraison à Abidjan, envoi partout.',
    city: 'Abidjan',
    country: "Côte d'Ivoire",
    street: 'Cocody, rue des Jardins',
    phone: '07 07 45 12 36',
    avatar: 'page-case',
    cover: 'soleils',
    colour: '#8A4B2A',
    tags: ['karité', 'savon noir', 'peaux sèches'],
    followCode: 'KARITE',
  },
  {
    key: 'ndolobeaute',
    owner: 'serge',
    team: { christelle: 'ADMIN' },
    name: 'Ndolo Beauté',
    category: 'MARQUE',
    tier: 'BRAND',
    verified: true,
    description:
      'Des soins pensés à Douala pour nos peaux et notre climat. Sans hydroquinone, sans mercure, jamais.',
    city: 'Douala',
    country: 'Cameroun',
    street: 'Akwa, boulevard de la Liberté',
    phone: '6 99 30 51 74',
    avatar: 'page-ndolo',
    cover: 'aurore',
    colour: '#C8447A',
    tags: ['sérum', 'protection solaire', 'peaux noires'],
    followCode: 'NDOLO2',
  },
  {
    key: 'perleogooue',
    owner: 'mireille',
    name: 'Perle de l’Ogooué',
    category: 'BOUTIQUE',
    tier: 'FREE',
    description:
      'Coco, moabi, palmiste : des huiles pressées à froid, en petites séries, à Libreville.',
    city: 'Libreville',
    country: 'Gabon',
    street: 'Louis, près du marché',
    phone: '074 11 23 50',
    avatar: 'page-perle',
    cover: 'jardin',
    colour: '#0F4C5C',
    tags: ['huiles', 'cheveux'],
  },
  {
    key: 'sikamakeup',
    owner: 'estelle',
    name: 'Sika Make-up',
    category: 'BOUTIQUE',
    tier: 'BUSINESS',
    description:
      'Des teintes qui existent vraiment pour nous. Essai gratuit au studio, du mardi au samedi.',
    city: 'Cotonou',
    country: 'Bénin',
    street: 'Haie Vive',
    phone: '01 97 22 31 45',
    avatar: 'page-sika',
    cover: 'coquilles',
    colour: '#7B1E3A',
    tags: ['maquillage', 'mariage', 'ongles'],
    followCode: 'SIKA24',
  },
  {
    key: 'tressesodile',
    owner: 'odile',
    team: { ornella: 'EDITOR' },
    name: 'Les Tresses de Maman Odile',
    category: 'PROFESSIONNEL',
    tier: 'FREE',
    description:
      'Tresses, vanilles, retouches. On ne tire pas, on ne presse pas, et le café est offert.',
    city: 'Brazzaville',
    country: 'Congo',
    street: 'Poto-Poto, rue Mbochis',
    phone: '06 880 14 67',
    avatar: 'page-tresses',
    cover: 'soleils',
    tags: ['tresses', 'cheveux crépus', 'enfants'],
  },
  {
    key: 'drmabiala',
    owner: 'grace',
    name: 'Dr Grâce Mabiala',
    category: 'PROFESSIONNEL',
    tier: 'PRO',
    verified: true,
    description:
      'Dermatologue à Pointe-Noire. Ici, des repères simples. Pour un avis sur ta peau, prends rendez-vous.',
    city: 'Pointe-Noire',
    country: 'Congo',
    street: 'Centre-ville, avenue Charles-de-Gaulle',
    phone: '06 634 09 12',
    avatar: 'page-grace',
    cover: 'coquilles',
    tags: ['dermatologie', 'taches', 'acné'],
  },
  {
    key: 'aichaenvrai',
    owner: 'aicha',
    name: 'Aïcha en vrai',
    category: 'INFLUENCEUR',
    tier: 'PRO',
    verified: true,
    description:
      'Un mois de test avant chaque avis. Quand c’est payé, je le dis dans la première ligne.',
    city: 'Dakar',
    country: 'Sénégal',
    street: 'Les Almadies',
    phone: '77 120 33 98',
    avatar: 'page-aicha',
    cover: 'aurore',
    tags: ['boucles', 'avis', 'routine'],
  },
  {
    key: 'lemiroir',
    owner: 'patrick',
    name: 'Le Miroir de Kin',
    category: 'MEDIA',
    tier: 'FREE',
    description:
      'Le magazine de la beauté d’ici : portraits, enquêtes, gestes qui se transmettent.',
    city: 'Kinshasa',
    country: 'RD Congo',
    street: 'Gombe, avenue de la Justice',
    phone: '081 220 45 87',
    avatar: 'page-miroir',
    cover: 'jardin',
    tags: ['portraits', 'enquêtes'],
  },
];

/**
 * What one product row and its single picture are made from. The field names are this seed's own,
 * and addProducts maps them to columns, so before becomes compare_at_price_amount.
 */
interface DemoProduct {
  /**
   * Names the file in media/ and is the key under which addProducts returns the product's id. Two
   * products with one photo would leave only the second one's id in that map.
   */
  photo: string;
  /**
   * The key of a Page without the 'page:' prefix, which addProducts puts in front when it looks up
   * the id.
   */
  page: string;
  name: string;
  description: string;
  howToUse: string;
  /**
   * A product may stand in several, as the shea butter does for body and hair.
   */
  categories: string[];
  /**
   * May be empty when skin has no part in it, as for the nail polish.
   */
  skinTypes: string[];
  /**
   * Text for display with its unit, decimal comma included, as in '3,5 g'. Nothing here calculates
   * with it.
   */
  quantity: string;
  /**
   * A bare number; the currency is not set here.
   */
  price: number;
  /**
   * The price before a reduction, so it should be above price: the serum went from 15000 to 12500.
   * Left out, the column is null and there is no reduction.
   */
  before?: number;
  /**
   * Zero and missing differ: 0, as for the aloe gel, marks the product as out of stock, while
   * leaving it out means in stock without a count.
   */
  stock?: number;
}

/**
 * The place gives the age: the first product was added 50 days ago, each next one 4 days later,
 * and the tenth 14 days ago. Each page must be a key in PAGES, or the product is written without a
 * Page id.
 */
export const PRODUCTS: DemoProduct[] = [
  {
    photo: 'karite',
    page: 'lacasekarite',
    name: 'Beurre de karité brut',
    description:
      'Baratté à la main, filtré deux fois, rien d’ajouté. Une odeur de noisette qui s’en va en dix minutes.',
    howToUse: 'Chauffe une noisette entre tes paumes et pose-la sur peau encore humide.',
    categories: ['BEURRE_CORPS', 'CHEVEUX'],
    skinTypes: ['SECHE', 'PEAUX_NOIRES'],
    quantity: '250 g',
    price: 4500,
    stock: 38,
  },
  {
    photo: 'savon-noir',
    page: 'lacasekarite',
    name: 'Savon noir au cacao',
    description: 'Cendre de cosse de cacao, huile de palmiste et karité. Mousse peu, nettoie bien.',
    howToUse:
      'Fais mousser dans les mains, jamais directement sur le visage. Une fois par jour suffit.',
    categories: ['SAVON', 'NETTOYANT_VISAGE'],
    skinTypes: ['MIXTE', 'GRASSE'],
    quantity: '150 g',
    price: 2500,
    stock: 64,
  },
  {
    photo: 'serum',
    page: 'ndolobeaute',
    name: 'Sérum éclat à la vitamine C',
    description:
      'Dix pour cent de vitamine C stabilisée, pour un teint uni sans éclaircir la peau.',
    howToUse: 'Trois gouttes le matin sur peau propre, puis une protection solaire.',
    categories: ['SERUM', 'TACHE'],
    skinTypes: ['TERNE', 'HYPERPIGMENTEE'],
    quantity: '30 ml',
    price: 12500,
    before: 15000,
    stock: 21,
  },
  {
    photo: 'solaire',
    page: 'ndolobeaute',
    name: 'Crème solaire invisible 50',
    description: 'Aucune trace blanche, aucun film gras. Testée à midi sur le marché de Douala.',
    howToUse: 'Deux doigts de crème pour le visage et le cou, à renouveler à la mi-journée.',
    categories: ['CREME_SOLAIRE'],
    skinTypes: ['TOUS_TYPES'],
    quantity: '50 ml',
    price: 9500,
    stock: 47,
  },
  {
    photo: 'lait',
    page: 'ndolobeaute',
    name: 'Lait corps de nuit',
    description: 'Un lait fluide à la fleur d’hibiscus blanc, pour se coucher la peau douce.',
    howToUse: 'Après la douche du soir, des chevilles aux épaules.',
    categories: ['LAIT_CORPS'],
    skinTypes: ['NORMALE', 'SECHE'],
    quantity: '400 ml',
    price: 7000,
    stock: 30,
  },
  {
    photo: 'coco',
    page: 'perleogooue',
    name: 'Huile de coco vierge',
    description:
      'Pressée à froid dans la semaine de la récolte. Elle fige sous 24 degrés, c’est normal.',
    howToUse: 'En bain d’huile une heure avant le shampoing, ou quelques gouttes sur les pointes.',
    categories: ['HUILE', 'CHEVEUX'],
    skinTypes: ['TOUS_TYPES'],
    quantity: '200 ml',
    price: 5000,
    stock: 12,
  },
  {
    photo: 'aloe',
    page: 'perleogooue',
    name: 'Gel d’aloe vera du jardin',
    description: 'Apaise après le soleil et définit les boucles. Se garde au frais.',
    howToUse: 'Une fine couche sur la peau, ou sur cheveux mouillés.',
    categories: ['SOIN_VISAGE', 'CHEVEUX'],
    skinTypes: ['SENSIBLE', 'DESHYDRATEE'],
    quantity: '150 ml',
    price: 4000,
    stock: 0,
  },
  {
    photo: 'rouges',
    page: 'sikamakeup',
    name: 'Rouge à lèvres Cérémonie',
    description: 'Quatre teintes mates qui tiennent du cortège au dernier pas de danse.',
    howToUse: 'Une couche, un mouchoir, une deuxième couche.',
    categories: ['SOIN_LEVRES'],
    skinTypes: ['TOUS_TYPES'],
    quantity: '3,5 g',
    price: 6500,
    stock: 55,
  },
  {
    photo: 'palette',
    page: 'sikamakeup',
    name: 'Palette Latérite',
    description: 'Six fards très pigmentés : terre, cuivre, mangue et un rose qui surprend.',
    howToUse: 'Au doigt pour la brillance, au pinceau pour le dégradé.',
    categories: ['Maquillage'],
    skinTypes: ['PEAUX_NOIRES', 'PEAUX_METISSEES'],
    quantity: '12 g',
    price: 14000,
    before: 17500,
    stock: 9,
  },
  {
    photo: 'vernis',
    page: 'sikamakeup',
    name: 'Vernis Marché Dantokpa',
    description: 'Six couleurs franches, comme les étals du samedi.',
    howToUse: 'Base, deux couches fines, et un peu de patience.',
    categories: ['SOIN_ONGLES'],
    skinTypes: [],
    quantity: '11 ml',
    price: 3000,
    stock: 72,
  },
];
