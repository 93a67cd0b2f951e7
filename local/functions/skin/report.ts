/** What the stand-in sees on every face. It names medicines on purpose: none may reach anybody. */
export const FACE_REPORT = {
  sufficientForAnalysis: true,
  insufficientReason: null,
  observedZone: 'Front, joues et menton',
  apparentAge: 'YOUNG_ADULT',
  ageAdaptation:
    'À ton âge, des soins doux et réguliers suffisent : aucun actif anti-âge n’est utile pour l’instant.',
  skinType: 'Peau mixte, avec des **taches brunes** laissées par d’anciens boutons sur les joues.',
  keyConcerns: ['taches brunes', 'zone T brillante', 'pores visibles', 'usage d’hydroquinone'],
  hydration: 'Les joues paraissent bien hydratées, le front un peu moins.',
  texture: 'Le grain est lisse sur les joues, avec des pores visibles sur le nez.',
  mainConcern: 'Des taches brunes, là où des boutons ont guéri.',
  advice:
    'Protège tes joues du soleil chaque matin : c’est ce qui aide le plus les taches à pâlir.',
  visibleSigns: [
    {
      label: 'Taches brunes',
      detail: 'De petites taches plates sur les deux joues, plus foncées que la peau autour.',
    },
    { label: 'Brillance', detail: 'Un léger film de sébum sur le front et le nez.' },
    { label: 'Pores visibles', detail: 'Surtout sur les ailes du nez.' },
  ],
  treatmentGoals: [
    {
      title: 'Estomper les taches',
      detail: 'Unifier le teint peu à peu avec un **actif doux**, sans éclaircir la peau.',
    },
    { title: 'Réguler le sébum', detail: 'Nettoyer sans décaper, pour que la peau brille moins.' },
  ],
  activesToFavor: [
    { name: 'Niacinamide', role: 'Aide à **unifier le teint** et limite la brillance du front.' },
    { name: 'Acide salicylique', role: 'Désobstrue les pores du nez, à faible dose.' },
    { name: 'Filtres solaires', role: 'Empêchent les taches de foncer.' },
  ],
  activesToAvoid: [
    {
      name: 'Gommages à gros grains',
      reason: 'Ils irritent ta peau et peuvent laisser de nouvelles marques.',
    },
    { name: 'Hydroquinone', reason: 'Elle est réservée aux médecins.' },
  ],
  goldenRules: [
    { severity: 'FORBIDDEN', text: 'Ne perce pas tes boutons : chacun peut laisser une tache.' },
    { severity: 'IMPORTANT', text: 'Introduis un seul nouveau produit à la fois.' },
  ],
  morningRoutine: [
    {
      step: 'Nettoyer',
      instruction: 'Masse un gel doux sur la peau humide, puis rince à l’eau tiède.',
      reason: 'Ton front et ton nez produisent du sébum pendant la nuit.',
      frequency: '',
    },
    {
      step: 'Protéger',
      instruction: 'Applique un fluide solaire léger, sans voile blanc, sur tout le visage.',
      reason: 'Le soleil fonce les taches de tes joues.',
      frequency: '',
    },
  ],
  eveningRoutine: [
    {
      step: 'Nettoyer',
      instruction: 'Masse le même gel doux, puis sèche en tamponnant.',
      reason: 'Il retire la protection solaire de la journée.',
      frequency: '',
    },
    {
      step: 'Estomper les taches',
      instruction: 'Pose quelques gouttes de sérum à la `niacinamide` sur les joues.',
      reason: 'Les taches brunes y sont les plus visibles.',
      frequency: 'un soir sur deux',
    },
  ],
  brandOptions: [
    {
      brand: 'Ndolo Beauté',
      why: 'Une gamme légère, pensée pour les peaux mixtes et foncées.',
      products: [
        {
          brand: 'Ndolo Beauté',
          name: 'Gel nettoyant doux',
          step: 'Nettoyer',
          moment: 'MORNING_AND_EVENING',
          benefit: 'nettoie sans dessécher',
        },
        {
          brand: 'Ndolo Beauté',
          name: 'Sérum éclat',
          step: 'Estomper les taches',
          moment: 'EVENING',
          benefit: 'unifie le teint',
        },
        {
          brand: 'Soleil d’Akwa',
          name: 'Fluide solaire invisible',
          step: 'Protéger',
          moment: 'MORNING',
          benefit: 'protège sans voile blanc',
        },
      ],
    },
    {
      brand: 'La Case Karité',
      why: 'Des soins simples et moins chers, faciles à trouver au marché.',
      products: [
        {
          brand: 'La Case Karité',
          name: 'Savon doux au karité',
          step: 'Nettoyer',
          moment: 'MORNING_AND_EVENING',
          benefit: 'nettoie en douceur',
        },
      ],
    },
  ],
  tips: [
    { topic: 'maquillage', text: 'Démaquille-toi chaque soir, même après une longue journée.' },
  ],
  dermatologistMessage:
    'Bonjour Docteur, voici une pré-analyse visuelle à partir de photos de mon visage. On y observe des taches brunes sur les joues, un front légèrement brillant et des pores visibles sur le nez. L’analyse suggère un nettoyage doux, une protection solaire quotidienne et un soin unifiant. Pouvez-vous confirmer, préciser ou corriger ces observations ?',
  confidence: 0.86,
};

/**
 * Takes its fields from `FACE_REPORT`, so one that is added there appears here too: a list becomes
 * empty, and any other value becomes null. `tips` turns into an empty list and `hydration` into
 * null. The four fields below must come after the spread, or the nulls would replace them:
 * `confidence` goes from 0.86 to null and then to 0.2. The type checker knows only these four by
 * name, because `Object.fromEntries` keeps no field names in its type.
 */
export const NO_SKIN = {
  ...Object.fromEntries(
    Object.entries(FACE_REPORT).map(([name, value]) => [name, Array.isArray(value) ? [] : null]),
  ),
  sufficientForAnalysis: false,
  insufficientReason: 'Aucune peau n’est visible : cadre ton visage de près, à la lumière du jour.',
  apparentAge: 'UNKNOWN',
  confidence: 0.2,
};
