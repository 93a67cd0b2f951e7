/** The names in the band below the hero, each once. They are made up, as the demo's Pages are. */
export default {
  brands: [
    'La Case Karité',
    'Sahélia',
    'Ndolo Beauté',
    'Nuit d’Ébène',
    'Perle de l’Ogooué',
    'Maison Baobab',
    'Sika Make-up',
    'Le Miroir de Kin',
  ],
};
