/** The people of the demo. Their key is the name of their portrait and the start of their address. */
interface DemoPerson {
  /**
   * The other lists and files refer to a person by this key, so renaming one means changing PAGES,
   * FRIENDS, BLOCKS and the moderation seed as well.
   */
  key: string;
  name: string;
  /**
   * Chosen apart from the key, and may differ from it: odile goes by 'maman.odile'.
   */
  handle: string;
  gender: 'FEMALE' | 'MALE';
  city: string;
  country: string;
  /**
   * In international form with the plus sign. addPeople cuts off the first character for the auth
   * table, so a number without the plus would lose a digit.
   */
  phone: string;
  /** By a code; the others only declared theirs. */
  phoneConfirmed?: boolean;
  bio: string;
  /**
   * A picture name like the key. Without it the cover is stored as null.
   */
  cover?: string;
  /**
   * An older portrait that is written first and then replaced by the one named by key. It needs
   * its own file in media/.
   */
  portraitBefore?: string;
  /**
   * Goes into beauty_profiles as it is, which is why these names are in snake case. Without it the
   * person gets no such row.
   */
  beauty?: {
    skin_type: string;
    undertone: string;
    concerns: string[];
    favorite_products: string[];
    allergies?: string[];
    /**
     * Year, month and day as text, such as '1998-03-14'.
     */
    birthdate: string;
    /**
     * Keyed by the names of the fields above. Neither of the two profiles lists birthdate, and
     * ornella's does not list allergies.
     */
    field_visibility: Record<string, boolean>;
  };
  /**
   * Sets the account's tier to PREMIUM instead of FREE. It does not touch the tier of any Page.
   */
  premium?: boolean;
  /**
   * Does three things at once: marks the profile as verified, assigns SUPER_ADMIN, and adds an
   * authenticator. Set it with care.
   */
  staff?: boolean;
}

/**
 * The place sets the joining date, from 120 days ago down in steps of 6, and takes part in
 * choosing the Pages a person follows. A person added at the end leaves the others as they were;
 * past the twentieth the date would reach today and then the future.
 */
export const PEOPLE: DemoPerson[] = [
  {
    key: 'ornella',
    name: 'Ornella Mbemba',
    handle: 'ornella.mb',
    gender: 'FEMALE',
    city: 'Brazzaville',
    country: 'Congo',
    phone: '+242061204518',
    bio: 'Afro libre, peau mixte et petits budgets. Je teste avant de recommander.',
    cover: 'fleuve',
    portraitBefore: 'afro',
    beauty: {
      skin_type: 'COMBINATION',
      undertone: 'WARM',
      concerns: ['Taches', 'Brillance', 'Cheveux 4C'],
      favorite_products: ['Beurre de karité brut', 'Savon noir'],
      allergies: ['Arachide'],
      birthdate: '1998-03-14',
      field_visibility: { skin_type: true, concerns: true, favorite_products: true },
    },
  },
  {
    key: 'christelle',
    name: 'Christelle Ngo Biyong',
    handle: 'christelle.nb',
    gender: 'FEMALE',
    city: 'Douala',
    country: 'Cameroun',
    phone: '+237677418205',
    phoneConfirmed: true,
    bio: 'Infirmière la semaine, accro aux tresses le week-end.',
    cover: 'pagnes',
    beauty: {
      skin_type: 'DRY',
      undertone: 'NEUTRAL',
      concerns: ['Peau sensible', 'Éclat'],
      favorite_products: ['Sérum à la vitamine C', 'Huile de coco'],
      allergies: ['Parfum'],
      birthdate: '1993-11-02',
      field_visibility: {
        ...{ skin_type: true, undertone: true, concerns: true, favorite_products: true },
        allergies: true,
      },
    },
    premium: true,
  },
  {
    key: 'aminata',
    name: 'Aminata Koné',
    handle: 'aminata.kone',
    gender: 'FEMALE',
    city: 'Abidjan',
    country: "Côte d'Ivoire",
    phone: '+2250707451236',
    bio: 'Le karité de ma grand-mère de Korhogo, mis en pot à Cocody.',
    cover: 'marche',
    premium: true,
  },
  {
    key: 'clarisse',
    name: 'Clarisse Bouanga',
    handle: 'clarisse.b',
    gender: 'FEMALE',
    city: 'Pointe-Noire',
    country: 'Congo',
    phone: '+242055512077',
    phoneConfirmed: true,
    bio: 'De l’équipe. Une question, un souci ? Écris au support, on lit tout.',
    staff: true,
  },
  {
    key: 'mireille',
    name: 'Mireille Obame',
    handle: 'mireille.obame',
    gender: 'FEMALE',
    city: 'Libreville',
    country: 'Gabon',
    phone: '+24174112350',
    bio: 'Huiles pressées à froid, patience pressée à chaud.',
  },
  {
    key: 'grace',
    name: 'Grâce Mabiala',
    handle: 'grace.mabiala',
    gender: 'FEMALE',
    city: 'Pointe-Noire',
    country: 'Congo',
    phone: '+242066340912',
    bio: 'Dermatologue. Ta peau n’a pas besoin d’être plus claire, elle a besoin d’être en paix.',
    premium: true,
  },
  {
    key: 'odile',
    name: 'Odile Tchikaya',
    handle: 'maman.odile',
    gender: 'FEMALE',
    city: 'Brazzaville',
    country: 'Congo',
    phone: '+242068801467',
    bio: 'Trente ans de tresses à Poto-Poto, et toujours les doigts rapides.',
    cover: 'soleils',
  },
  {
    key: 'aicha',
    name: 'Aïcha Diop',
    handle: 'aicha.diop',
    gender: 'FEMALE',
    city: 'Dakar',
    country: 'Sénégal',
    phone: '+221771203398',
    bio: 'Curls, soleil et vérités sur les étiquettes.',
    premium: true,
  },
  {
    key: 'patrick',
    name: 'Patrick Lumbala',
    handle: 'patrick.lumbala',
    gender: 'MALE',
    city: 'Kinshasa',
    country: 'RD Congo',
    phone: '+243812204587',
    bio: 'Journaliste. J’écris sur celles et ceux qui font la beauté d’ici.',
  },
  {
    key: 'serge',
    name: 'Serge Ndongo',
    handle: 'serge.ndongo',
    gender: 'MALE',
    city: 'Yaoundé',
    country: 'Cameroun',
    phone: '+237699305174',
    bio: 'Chimiste, papa de deux filles, fabricant de crèmes honnêtes.',
    premium: true,
  },
  {
    key: 'fatou',
    name: 'Fatou Bah',
    handle: 'fatou.bah',
    gender: 'FEMALE',
    city: 'Conakry',
    country: 'Guinée',
    phone: '+224621447809',
    bio: 'Étudiante en pharmacie. Je lis les listes d’ingrédients pour le plaisir.',
  },
  {
    key: 'estelle',
    name: 'Estelle Houngbédji',
    handle: 'estelle.h',
    gender: 'FEMALE',
    city: 'Cotonou',
    country: 'Bénin',
    phone: '+2290197223145',
    bio: 'Maquilleuse de mariées. Je pleure à chaque cérémonie.',
  },
  {
    key: 'junior',
    name: 'Junior Makaya',
    handle: 'junior.makaya',
    gender: 'MALE',
    city: 'Pointe-Noire',
    country: 'Congo',
    phone: '+242069937120',
    bio: 'Locs depuis 2019. Oui, on peut les laver.',
  },
];

/**
 * The first of each pair is the one who asked. List a pair once only: the ids are sorted before
 * they are stored, so the reverse would be the same friendship again. The pairs in FRIEND_REQUESTS
 * do not occur here either way.
 */
export const FRIENDS: [string, string][] = [
  ['ornella', 'christelle'],
  ['ornella', 'odile'],
  ['ornella', 'junior'],
  ['ornella', 'aicha'],
  ['christelle', 'fatou'],
  ['christelle', 'serge'],
  ['aminata', 'estelle'],
  ['aminata', 'aicha'],
  ['aminata', 'fatou'],
  ['grace', 'junior'],
  ['grace', 'serge'],
  ['mireille', 'odile'],
  ['patrick', 'odile'],
  ['patrick', 'estelle'],
];

/**
 * The one blocked is a person's key, or a Page's with 'page:' in front. Blocking a person and
 * their Page are separate entries, as ornella does with patrick and lemiroir. None of the people
 * here are friends of the one they block.
 */
export const BLOCKS: [who: string, whom: string][] = [
  ['ornella', 'patrick'],
  ['ornella', 'page:lemiroir'],
  ['christelle', 'junior'],
  ['aminata', 'patrick'],
];

/** Who waits for whose answer. */
export const FRIEND_REQUESTS: [from: string, to: string][] = [
  ['fatou', 'ornella'],
  ['estelle', 'christelle'],
  ['junior', 'aminata'],
];
