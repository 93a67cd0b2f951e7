/*
 * Supplies the English wording for a skin photo analysis: progress and photo-picking hints, result
 * headings, a routine and ingredient guide, a note to copy for a dermatologist, and ready-made
 * result texts. It is pure data with no logic. The caller picks a key and fills the double-brace
 * placeholders, so placeholder names form a contract with the calling code. The French module is
 * imported as a type, which leaves no runtime dependency on it, and its shape is what the object
 * is checked against at compile time. Uppercase keys such as ANALYZED, FORBIDDEN or YOUNG_ADULT
 * are lookup codes, so they stay untranslated.
 */
import type fr from '../fr/scanner-skin';

/**
 * The _one and _other endings are plural forms chosen from count: 1 gives "Add 1 photo.", 3 gives
 * "Add up to 3 photos.", and in English 0 also takes _other. In photoCoverage the noun follows
 * count, the total, and not described, so described 1 with count 4 reads "1 of 4 photos analysed".
 * The age bands meet without overlapping: 30 falls under YOUNG_ADULT, 31 under ADULT, 51 under
 * MATURE. The trailing space in routineWhy separates the label from the reason placed after it.
 * Every template entry carries the same four keys as fields, so a label and its text pair up by
 * key.
 */
export default {
  screenTitle: 'Skin analysis',
  confidenceLabel: 'Analysis confidence: {{percent}}%',
  progress: {
    steps: { upload: 'Sending the photos…', analyzing: 'Analysis in progress…' },
    longWait: 'Just a few more seconds, the analysis is thorough…',
  },
  viewPhoto: 'View the photo full screen',
  removePhoto: 'Remove this photo',
  photoCount: '{{count}}/{{max}} photos',
  multiPhotoHint: 'Add 1, 2 or 3 photos, or even {{max}}.',
  multiPhotoHintUpTo_one: 'Add {{count}} photo.',
  multiPhotoHintUpTo_other: 'Add up to {{count}} photos.',
  resultTitle: { ANALYZED: 'Your analysis', INSUFFICIENT: 'Inconclusive analysis' },
  fields: {
    hydration: 'Hydration',
    texture: 'Texture',
    mainConcern: 'Main concern',
    advice: 'Advice',
  },
  sections: {
    skinType: 'Skin type',
    visibleSigns: 'Signs observed',
    goldenRules: 'Do / Avoid',
    routine: 'Recommended routine',
    routineMorning: 'Morning',
    routineEvening: 'Evening',
    diagnosis: 'Skin diagnosis',
    keyConcerns: 'Main concerns',
    treatmentGoals: 'Treatment goals',
    actives: 'Guide to active ingredients',
    brands: 'Suggested brands',
    dermatologistNote: {
      title: 'To give to your dermatologist or a qualified person',
      intro:
        'This message sums up the analysis — you can copy it and send it as it is to your dermatologist.',
      copyButton: 'Copy the message',
      copied: 'Copied!',
    },
  },
  ruleSeverity: { FORBIDDEN: 'Forbidden', IMPORTANT: 'Important' },
  photoCoverage_one: '{{described}} of {{count}} photo analysed',
  photoCoverage_other: '{{described}} of {{count}} photos analysed',
  apparentAgeLabel: 'Apparent age: {{age}}',
  apparentAge: {
    BABY: 'baby (0 to 2 years)',
    CHILD: 'child (3 to 11 years)',
    TEEN: 'teenager (12 to 17 years)',
    YOUNG_ADULT: 'young adult (18 to 30 years)',
    ADULT: 'adult (31 to 50 years)',
    MATURE: 'mature skin (over 50)',
  },
  actives: {
    intro:
      'A reading guide to show your dermatologist, your cosmetologist or the professional who looks after your skin.',
    favorTitle: 'Ingredients to favour',
    favorColumn: 'Role and benefits',
    avoidTitle: 'To avoid',
    avoidColumn: 'Why in your case',
  },
  routineWhy: 'Why: ',
  brands: {
    intro:
      'These brands are suggestions: they can be adapted to what is possible (out of stock, budget, availability). Show them to your dermatologist or the professional who looks after your skin.',
    option: 'Option {{number}}',
  },
  tipTitle: 'Tip: {{topic}}',
  insufficientMessage:
    "The photo doesn't allow a reliable analysis — retake it with better lighting, no filter, clearly framing the area to analyze.",
  templates: {
    FACE: {
      T1: {
        hydration: 'Well hydrated, with cheeks a little drier than the forehead.',
        texture: 'Smooth texture overall, slight bumps on the forehead.',
        mainConcern: 'A few uneven patches of tone on the cheeks.',
        advice: 'Moisturise morning and evening, and protect your face from the sun every day.',
      },
      T2: {
        hydration: 'The T-zone shines slightly, the cheeks stay comfortable.',
        texture: 'Visible pores on the nose and chin.',
        mainConcern: 'Excess sebum on the forehead, nose and chin.',
        advice: 'Cleanse gently, without rubbing, and choose a light cream.',
      },
      T3: {
        hydration: 'The skin seems to lack water, above all on the cheeks.',
        texture: 'Small rough patches around the nose and chin.',
        mainConcern: 'Visible dryness on the cheeks.',
        advice: 'Prefer a rich cream and avoid cleansers that leave the skin tight.',
      },
    },
    BODY: {
      T1: {
        hydration: 'Well hydrated, with a few drier patches.',
        texture: 'Even texture over most of the area.',
        mainConcern: 'Slight dryness in places.',
        advice: 'Apply a body lotion or butter after every shower.',
      },
      T2: {
        hydration: 'The skin is dry where it rubs.',
        texture: 'Rough areas, as on elbows and knees.',
        mainConcern: 'Thicker and darker skin in friction areas.',
        advice: 'Exfoliate gently once a week, then moisturise well.',
      },
      T3: {
        hydration: 'Uneven hydration over the photographed area.',
        texture: 'A few marks and small bumps visible.',
        mainConcern: 'Marks left by past irritation.',
        advice: 'Protect these marks from the sun and avoid scratching them.',
      },
    },
  },
} satisfies typeof fr;
