// The demo's products as a scan sees them: what their maker says of them, and what the packaging on
// the demo's photo says. One for each kind of verdict.

export interface DemoScan {
  /** The name of the photo in the demo's media. */
  photo: string;
  /**
   * Used in the packaging text, the maker's page and the cosmetics database alike, so a new name
   * changes all three together.
   */
  name: string;
  /** What the maker's own site says; none of makers without one. */
  official?: { path: string; volume: string; ingredients: string[]; text: string };
  /** What the inspection finds on the photo; what is left out reads as nothing. */
  seen: {
    brand: string;
    /**
     * Must be written exactly like `official.volume` when both mean the same: "50ml" against "50
     * ml" would count as a contradiction.
     */
    volume: string;
    ingredients: string[];
    /**
     * Also the key by which the demo's cosmetics database finds the product, though only for one
     * that has an official page.
     */
    gtin?: string;
    /**
     * Further fields for the inspection's `info`, merged in last: a key such as `volume` here
     * would replace the basic one.
     */
    more?: Record<string, string>;
    /**
     * Each pair is reported with the status FAIL, so only failed checks belong here.
     */
    checks?: [source: string, evidence: string][];
    /**
     * Read by position, and all four are strings: the type checker would not notice two that are
     * swapped.
     */
    redFlags?: [severity: string, issue: string, evidence: string, location: string][];
    positiveSignals?: string[];
    summary: string;
    advice: string[];
  };
}

/**
 * The demo's Wikidata search compares with this exactly, accents and capitals included.
 */
export const BRAND = 'Ndolo Beauté';
export const BRAND_SITE = 'ndolobeaute.example';

/**
 * The serum's page and its packaging share this one array, so the two lists can't drift apart.
 */
const SERUM = [
  ...['Aqua', 'Ascorbyl Glucoside', 'Glycerin', 'Niacinamide', 'Propanediol', 'Sodium Hyaluronate'],
  ...['Panthenol', 'Xanthan Gum', 'Citric Acid', 'Phenoxyethanol'],
];
/**
 * Shared by page and packaging as well, which leaves the volume as the only difference for the sun
 * cream.
 */
const SUN_CREAM = [
  ...['Aqua', 'Zinc Oxide', 'Coco-Caprylate', 'Glycerin', 'Butyrospermum Parkii Butter'],
  ...['Polyglyceryl-3 Diisostearate', 'Tocopherol', 'Xanthan Gum', 'Benzyl Alcohol'],
];
/**
 * Stands only on the maker's page. The packaging of the milk has a list of its own, and of its six
 * ingredients just Aqua and Parfum are also here.
 */
const MILK = [
  ...['Aqua', 'Glycerin', 'Helianthus Annuus Seed Oil', 'Cetearyl Alcohol', 'Hibiscus Sabdariffa'],
  ...['Glyceryl Stearate', 'Panthenol', 'Xanthan Gum', 'Parfum', 'Benzyl Alcohol'],
];

/**
 * The order counts: a photo is compared with these one after the other, and the first whose
 * colours differ by less than 12 on average wins. Each `photo` must be unique, since the scan is
 * then looked up by it, and needs a JPEG of that name in the seed's media: a missing one makes
 * recognition fail when its turn comes.
 */
export const DEMO_SCANS: DemoScan[] = [
  {
    photo: 'serum',
    name: 'Sérum éclat à la vitamine C',
    official: {
      path: '/soins/serum-eclat-vitamine-c',
      volume: '30 ml',
      ingredients: SERUM,
      text: 'Dix pour cent de vitamine C stabilisée, pour un teint uni sans éclaircir la peau. Trois gouttes le matin sur peau propre, puis une protection solaire.',
    },
    seen: {
      brand: BRAND,
      volume: '30 ml',
      ingredients: SERUM,
      gtin: '6170001234019',
      more: { lotNumber: 'NB2406', expirationDate: '06/2029', contactWebsite: BRAND_SITE },
      positiveSignals: [
        'Impression : le logo et les filets sont nets et alignés.',
        'Fermeture : la bague de la pipette est intacte.',
      ],
      summary:
        'Le flacon ambré porte une étiquette nette et complète. **La composition est lisible en entier.** Rien n’indique une étiquette refaite.',
      advice: [
        'Lot : compare le numéro de la boîte à celui du flacon.',
        'Odeur : le sérum sent très peu ; une odeur forte est un mauvais signe.',
      ],
    },
  },
  {
    photo: 'solaire',
    name: 'Crème solaire invisible 50',
    official: {
      path: '/solaires/creme-solaire-invisible-50',
      volume: '50 ml',
      ingredients: SUN_CREAM,
      text: 'Aucune trace blanche, aucun film gras. Deux doigts de crème pour le visage et le cou, à renouveler à la mi-journée.',
    },
    seen: {
      brand: BRAND,
      volume: '75 ml',
      ingredients: SUN_CREAM,
      gtin: '6170001234026',
      more: { contactWebsite: BRAND_SITE },
      summary:
        'Les deux tubes sont imprimés proprement. La contenance indiquée, 75 ml, est à vérifier auprès de la marque.',
      advice: ['Contenance : demande au vendeur un tube d’une autre livraison et compare.'],
    },
  },
  {
    photo: 'lait',
    name: 'Lait corps de nuit',
    official: {
      path: '/corps/lait-corps-de-nuit',
      volume: '400 ml',
      ingredients: MILK,
      text: 'Un lait fluide à la fleur d’hibiscus blanc, pour se coucher la peau douce. Après la douche du soir, des chevilles aux épaules.',
    },
    seen: {
      brand: BRAND,
      volume: '400 ml',
      ingredients: ['Aqua', 'Hydroquinone', 'Mineral Oil', 'Clobetasol', 'Parfum', 'CI 19140'],
      gtin: '6170001234034',
      checks: [
        ['TEXT_SPELLING', '« Lait copr de nuit » et « hydratent » sont écrits sur l’étiquette.'],
        ['INCI_ALLERGENS', 'Aucun allergène n’est nommé après « Parfum ».'],
        ['PACKAGING_PRINT_QUALITY', 'Les bords des lettres bavent sur tout le flacon.'],
      ],
      redFlags: [
        ['MEDIUM', 'Impression baveuse', 'Les petits caractères se touchent.', 'Dos du flacon'],
        [
          'CRITICAL',
          'Nom de la marque mal écrit',
          'L’étiquette porte « Ndolo Baeuté ».',
          'Face avant',
        ],
        [
          'HIGH',
          'Liste d’ingrédients impossible pour un lait hydratant',
          'Elle nomme de l’hydroquinone.',
          'Dos du flacon',
        ],
      ],
      summary:
        'Le nom de la marque est mal écrit. La liste d’ingrédients n’est pas celle d’un lait hydratant.',
      advice: ['Peau : ne l’applique pas avant d’avoir l’avis de la marque.'],
    },
  },
  {
    photo: 'karite',
    name: 'Beurre de karité brut',
    seen: {
      brand: 'La Case Karité',
      volume: '250 g',
      ingredients: ['Butyrospermum Parkii Butter'],
      checks: [
        ['FONT_ANOMALY', 'Deux polices différentes pour les mêmes mentions.'],
        ['PACKAGING_ALIGNMENT', 'L’étiquette du pot ouvert est posée de travers.'],
        ['ADDRESS_COMPLETENESS', 'Aucune adresse de fabricant n’est lisible.'],
      ],
      summary:
        'Les deux pots portent des étiquettes posées à la main. Une partie des mentions légales manque.',
      advice: ['Adresse : demande qui fabrique ce beurre, et où.'],
    },
  },
  {
    photo: 'aloe',
    name: 'Gel d’aloe vera du jardin',
    seen: {
      brand: 'Perle de l’Ogooué',
      volume: '150 ml',
      ingredients: ['Aloe Barbadensis Leaf Juice', 'Xanthan Gum', 'Citric Acid'],
      positiveSignals: ['Étiquette : nette, sans faute, avec le nom botanique de la plante.'],
      summary: 'Le tube est propre et son étiquette complète. La marque n’a pas de site connu.',
      advice: ['Scellé : vérifie l’opercule sous le bouchon avant de payer.'],
    },
  },
];
