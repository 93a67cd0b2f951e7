// Generic names, families and trade names, without accents. Each stands for all words that begin with it.
const MEDICINE_TERMS = [
  ...['adapalen', 'tretinoin', 'isotretinoin', 'acide retinoique', 'retinoic acid'],
  ...['peroxyde de benzoyle', 'benzoyl peroxide', 'acide azelaique', 'azelaic acid'],
  ...['roaccutane', 'curacne', 'contracne', 'procuta', 'differin', 'epiduo', 'cutacnyl'],
  ...['finacea', 'skinoren', 'corticoide', 'corticosteroide', 'corticosteroid'],
  ...['dermocorticoide', 'cortisone', 'hydrocortisone', 'betamethasone', 'clobetasol'],
  ...['antibiotique', 'antibiotic', 'antifongique', 'antifungal', 'antihistaminique'],
  ...['antihistamine', 'hydroquinone', 'clindamycine', 'clindamycin', 'erythromycine'],
  ...['erythromycin', 'doxycycline', 'minocycline', 'lymecycline', 'metronidazole'],
  ...['acide fusidique', 'ketoconazole', 'spironolactone', 'paracetamol', 'ibuprofene'],
  ...['ibuprofen', 'pilule contraceptive'],
];

const MEDICINE = new RegExp(` (?:${MEDICINE_TERMS.join('|')})`);

/** Whether a text names a medicine. What AI writes for people never may; its prompts only ask for it. */
export function mentionsMedicine(text: unknown): boolean {
  if (typeof text !== 'string') return false;
  const words = text
    .normalize('NFD')
    .replace(/[\u0300-\u036F]/g, '')
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, ' ');
  return MEDICINE.test(` ${words}`);
}
