/** A country that the app offers for phone numbers and addresses. */
export interface SupportedCountry {
  /** ISO 3166-1 alpha-2. */
  iso2: CountryCode;
  /** French in every language: this is what profiles and addresses store. */
  name: string;
  flag: string;
  callingCode: string;
}

const rows = [
  ['CG', 'Congo', '242'],
  ['CD', 'RD Congo', '243'],
  ['CI', "Côte d'Ivoire", '225'],
  ['CM', 'Cameroun', '237'],
  ['GA', 'Gabon', '241'],
  ['BJ', 'Bénin', '229'],
  ['GN', 'Guinée', '224'],
  ['DZ', 'Algérie', '213'],
  ['AO', 'Angola', '244'],
  ['BW', 'Botswana', '267'],
  ['BF', 'Burkina Faso', '226'],
  ['BI', 'Burundi', '257'],
  ['CV', 'Cap-Vert', '238'],
  ['CF', 'République centrafricaine', '236'],
  ['TD', 'Tchad', '235'],
  ['KM', 'Comores', '269'],
  ['DJ', 'Djibouti', '253'],
  ['EG', 'Égypte', '20'],
  ['GQ', 'Guinée équatoriale', '240'],
  ['ER', 'Érythrée', '291'],
  ['SZ', 'Eswatini', '268'],
  ['ET', 'Éthiopie', '251'],
  ['GM', 'Gambie', '220'],
  ['GH', 'Ghana', '233'],
  ['GW', 'Guinée-Bissau', '245'],
  ['KE', 'Kenya', '254'],
  ['LS', 'Lesotho', '266'],
  ['LR', 'Libéria', '231'],
  ['LY', 'Libye', '218'],
  ['MG', 'Madagascar', '261'],
  ['MW', 'Malawi', '265'],
  ['ML', 'Mali', '223'],
  ['MR', 'Mauritanie', '222'],
  ['MU', 'Maurice', '230'],
  ['MA', 'Maroc', '212'],
  ['MZ', 'Mozambique', '258'],
  ['NA', 'Namibie', '264'],
  ['NE', 'Niger', '227'],
  ['NG', 'Nigeria', '234'],
  ['RW', 'Rwanda', '250'],
  ['ST', 'Sao Tomé-et-Principe', '239'],
  ['SN', 'Sénégal', '221'],
  ['SC', 'Seychelles', '248'],
  ['SL', 'Sierra Leone', '232'],
  ['SO', 'Somalie', '252'],
  ['ZA', 'Afrique du Sud', '27'],
  ['SS', 'Soudan du Sud', '211'],
  ['SD', 'Soudan', '249'],
  ['TZ', 'Tanzanie', '255'],
  ['TG', 'Togo', '228'],
  ['TN', 'Tunisie', '216'],
  ['UG', 'Ouganda', '256'],
  ['ZM', 'Zambie', '260'],
  ['ZW', 'Zimbabwe', '263'],
] as const;

export type CountryCode = (typeof rows)[number][0];

const REGIONAL_INDICATOR_A = 0x1f1e6;
const flagOf = (iso2: string) =>
  String.fromCodePoint(...[...iso2].map((l) => REGIONAL_INDICATOR_A + l.charCodeAt(0) - 65));

/** In the order of every picker; the first is where phone fields start. */
export const SUPPORTED_COUNTRIES: readonly SupportedCountry[] = rows.map(
  ([iso2, name, callingCode]) => ({ iso2, name, flag: flagOf(iso2), callingCode }),
);

export const DEFAULT_COUNTRY = SUPPORTED_COUNTRIES[0]!;
