/** Shops and brands that have agreed to be named on the start page, each once. Without any, it has no band of them. */
const REAL: string[] = [];

/** As made up as the demo's Pages are: no release has them. */
const DEMO = [
  'La Case Karité',
  'Sahélia',
  'Ndolo Beauté',
  'Nuit d’Ébène',
  'Perle de l’Ogooué',
  'Maison Baobab',
  'Sika Make-up',
  'Le Miroir de Kin',
];

export default { brands: process.env.EXPO_PUBLIC_DEMO ? DEMO : REAL };
