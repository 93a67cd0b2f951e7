/**
 * The words that describe products and ranges, in the order in which they are offered. Their labels stand
 * in the texts under `beauty:addProduct`.
 */

export const PRODUCT_CATEGORIES = [
  'SOIN_VISAGE',
  'SOIN_CORPS',
  'CHEVEUX',
  'PARFUM',
  'HYGIENE',
  'COLLAGENE',
  'COMPLEMENT_ALIMENTAIRE',
  'SENTEUR',
  'EAU_DE_PARFUM',
  'SENTEUR_FLORALE',
  'LAIT_CORPS',
  'CREME_VISAGE',
  'TACHE',
  'BOUTON',
  'LAIT_CORPS_VISAGE',
  'GOMMAGE',
  'HUILE',
  'CREME_SOLAIRE',
  'SERUM',
  'VITAMINE',
  'GEL_DOUCHE',
  'SAVON',
  'CREME_MAINS',
  'CREME_PIEDS',
  'SOIN_YEUX',
  'SOIN_LEVRES',
  'NETTOYANT_VISAGE',
  'TONIQUE',
  'MASQUE',
  'ANTI_AGE',
  'SHAMPOING',
  'APRES_SHAMPOING',
  'BEURRE_CORPS',
  'VERGETURES',
  'DEODORANT',
  'DENTIFRICE',
  'BRUME_PARFUMEE',
  'SOIN_ONGLES',
  'EPILATION_RASAGE',
  'SOIN_INTIME',
  'AUTRE',
] as const;

/**
 * Holds for products and ranges alike. The schema puts the number into its message too, so both
 * change together.
 */
export const MAX_PRODUCT_CATEGORIES = 3;

/**
 * `as const` keeps the exact words as types, so `z.enum` in the schema accepts these and no
 * others. The schema also uses the length of the list as the upper limit of a choice, so a new
 * word raises that limit by itself.
 */
export const PRODUCT_SKIN_TYPES = [
  'SECHE',
  'GRASSE',
  'NORMALE',
  'MIXTE',
  'SENSIBLE',
  'MATURE',
  'ACNEIQUE',
  'DESHYDRATEE',
  'TERNE',
  'ATOPIQUE',
  'REACTIVE',
  'HYPERPIGMENTEE',
  'TOUS_TYPES',
  'COUPEROSE',
  'IMPERFECTIONS',
  'CICATRICES',
  'PEAUX_NOIRES',
  'PEAUX_METISSEES',
] as const;

/**
 * Used like the skin types. Categories differ: the schema takes them as free text and doesn't
 * compare them with `PRODUCT_CATEGORIES`.
 */
export const PRODUCT_AGE_GROUPS = [
  'NOUVEAU_NE',
  'BEBE',
  'ENFANT',
  'ADOLESCENT',
  'ADULTE',
  'SENIOR',
  'TOUTE_LA_FAMILLE',
] as const;

export const INGREDIENT_RISK_LEVELS = ['RED', 'ORANGE', 'NEUTRAL'] as const;
