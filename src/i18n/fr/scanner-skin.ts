/**
 * Supplies the French wording for the skin analysis flow, from photo upload through results,
 * advice and routine to a note for the dermatologist. Double-brace tokens are filled in by the
 * caller and must keep their names. Keys ending in _one and _other follow the i18next plural
 * convention and are chosen by count, not by any other value: count 3 with described 2 gives "2
 * photos analysées sur 3". Uppercase keys such as ANALYZED or YOUNG_ADULT are lookup codes, so
 * only their text may be translated. Each template under FACE and BODY repeats the four keys of
 * fields, so labels and texts pair up by key.
 */
export default {
  screenTitle: 'Analyse de peau',
  confidenceLabel: "Confiance de l'analyse : {{percent}} %",
  progress: {
    steps: { upload: 'Envoi des photos…', analyzing: 'Analyse en cours…' },
    longWait: "Encore quelques secondes, l'analyse est minutieuse…",
  },
  viewPhoto: 'Voir la photo en grand',
  removePhoto: 'Retirer cette photo',
  photoCount: '{{count}}/{{max}} photos',
  multiPhotoHint: 'Ajoute 1, 2 ou 3 photos, voire même {{max}}.',
  multiPhotoHintUpTo_one: 'Ajoute {{count}} photo.',
  multiPhotoHintUpTo_other: "Ajoute jusqu'à {{count}} photos.",
  resultTitle: { ANALYZED: 'Ton analyse', INSUFFICIENT: 'Analyse non concluante' },
  fields: {
    hydration: 'Hydratation',
    texture: 'Texture',
    mainConcern: "Point d'attention principal",
    advice: 'Conseil',
  },
  sections: {
    skinType: 'Type de peau',
    visibleSigns: 'Signes observés',
    goldenRules: 'À faire / À éviter',
    routine: 'Routine recommandée',
    routineMorning: 'Matin',
    routineEvening: 'Soir',
    diagnosis: 'Diagnostic de la peau',
    keyConcerns: 'Problématiques principales',
    treatmentGoals: 'Objectifs du traitement',
    actives: 'Guide des actifs',
    brands: 'Marques proposées',
    dermatologistNote: {
      title: 'À remettre à ton dermatologue ou la personne compétente',
      intro:
        "Ce message récapitule l'analyse — tu peux le copier et l'envoyer tel quel à ton ou ta dermatologue.",
      copyButton: 'Copier le message',
      copied: 'Copié !',
    },
  },
  ruleSeverity: { FORBIDDEN: 'Interdit', IMPORTANT: 'Important' },
  photoCoverage_one: '{{described}} photo analysée sur {{count}}',
  photoCoverage_other: '{{described}} photos analysées sur {{count}}',
  apparentAgeLabel: 'Âge apparent : {{age}}',
  apparentAge: {
    BABY: 'bébé (0 à 2 ans)',
    CHILD: 'enfant (3 à 11 ans)',
    TEEN: 'adolescent·e (12 à 17 ans)',
    YOUNG_ADULT: 'jeune adulte (18 à 30 ans)',
    ADULT: 'adulte (31 à 50 ans)',
    MATURE: 'peau mature (plus de 50 ans)',
  },
  actives: {
    intro:
      'Une grille de lecture à montrer à ton dermatologue, à ton cosmétologue ou à la personne compétente qui te suit.',
    favorTitle: 'Actifs à privilégier',
    favorColumn: 'Rôle et bénéfices',
    avoidTitle: 'À éviter',
    avoidColumn: 'Pourquoi dans ton cas',
  },
  routineWhy: 'Pourquoi : ',
  brands: {
    intro:
      'Ces marques sont des propositions : elles peuvent être adaptées selon les réalités (rupture de stock, budget, disponibilité). Montre-les à ton dermatologue ou à la personne compétente qui te suit.',
    option: 'Option {{number}}',
  },
  tipTitle: 'Conseil {{topic}}',
  insufficientMessage:
    'La photo ne permet pas une analyse fiable — reprends-la avec un meilleur éclairage, sans filtre, en cadrant bien la zone à analyser.',
  templates: {
    FACE: {
      T1: {
        hydration: 'Hydratation correcte, joues un peu plus sèches que le front.',
        texture: 'Texture globalement lisse, légers reliefs sur le front.',
        mainConcern: 'Quelques irrégularités de teint sur les joues.',
        advice: 'Hydrate matin et soir, et protège ton visage du soleil chaque jour.',
      },
      T2: {
        hydration: 'La zone T brille légèrement, les joues restent confortables.',
        texture: 'Pores visibles sur le nez et le menton.',
        mainConcern: 'Excès de sébum sur le front, le nez et le menton.',
        advice: 'Nettoie en douceur, sans frotter, et choisis une crème légère.',
      },
      T3: {
        hydration: 'La peau semble manquer d’eau, surtout sur les joues.',
        texture: 'Petites zones rugueuses autour du nez et du menton.',
        mainConcern: 'Sécheresse visible sur les joues.',
        advice: 'Préfère une crème riche et évite les nettoyants qui tirent la peau.',
      },
    },
    BODY: {
      T1: {
        hydration: 'Hydratation correcte, avec quelques plaques plus sèches.',
        texture: 'Texture régulière sur la plus grande partie de la zone.',
        mainConcern: 'Légère sécheresse par endroits.',
        advice: 'Applique un lait ou un beurre corporel après chaque douche.',
      },
      T2: {
        hydration: 'La peau est sèche aux points de frottement.',
        texture: 'Zones rugueuses, comme aux coudes et aux genoux.',
        mainConcern: 'Peau plus épaisse et plus foncée aux zones de frottement.',
        advice: 'Exfolie en douceur une fois par semaine, puis hydrate bien.',
      },
      T3: {
        hydration: 'Hydratation inégale sur la zone photographiée.',
        texture: 'Quelques marques et petits reliefs visibles.',
        mainConcern: 'Marques laissées par d’anciennes irritations.',
        advice: 'Protège ces marques du soleil et évite de les gratter.',
      },
    },
  },
};
