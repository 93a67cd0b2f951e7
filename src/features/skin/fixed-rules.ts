/*
 * Builds the French instructions that tell an AI model how to go through the photos of somebody's
 * skin and which fields to answer with. skinAnalysisFixedRules joins two parts with a blank line:
 * the photo rules, which change with the number of photos, and the response format, which is
 * constant. The field names and the words in capitals are a contract with report-readers.ts and
 * report.ts, which look for exactly these. A name changed on one side only raises no error there:
 * the value is read as absent.
 */
import { scannerPhotoLabel } from '../scanner/requests.ts';

/**
 * Writes the count, and the labels of the first and last photo, into the rules. The text must
 * agree with the photos really sent, because it asks for exactly that many inventory entries, in
 * the same order.
 */
function skinAnalysisPhotoRules(count: number | null): string {
  // Only null becomes the letter N, for a text that isn't tied to one analysis.
  const n = count ?? 'N';
  // The label function takes a position that starts at 0: three photos use 0 for the first and 2
  // for the last.
  const first = scannerPhotoLabel(0, n);
  // Without a count there is no last position to compute, so the label is written out. The test is
  // on truthiness, so a count of 0 also ends here and never asks for position -1.
  const last = count ? scannerPhotoLabel(count - 1, n) : 'PHOTO N / N';
  return `PHOTOS REÇUES (règle fixe, toujours appliquée) :
- Tu as reçu ${n} photo(s) de la peau de la même personne, numérotées de « ${first} » à « ${last} ». Examine chacune en entier avant de répondre : un signe visible sur une seule photo compte autant qu'un signe visible sur toutes et doit figurer dans l'analyse.
- "photoInventory" contient exactement ${n} entrée(s), dans l'ordre des photos : pour chacune, une phrase courte qui nomme la zone montrée et ce qu'on y voit. Exemple : "PHOTO 2 : joue droite, petites taches brunes et pores visibles".`;
}

/**
 * The limits here are equal to or tighter than those of the readers, which cut or drop what goes
 * beyond: 6 visible signs are asked for and 8 are read, 1500 characters for the doctor's message
 * and 1800 are kept. Raising a limit here above the reader's would lose the surplus. Most entries
 * are dropped whole when a required field is empty, so a golden rule needs both "severity" and
 * "text". "frequency" is the exception: its empty string is read as null, which stands for every
 * day. Products repeat the routine's "step" values, so both lists must keep the same wording.
 */
const SKIN_ANALYSIS_RESPONSE_FORMAT = `RÉPONSE (règle fixe, toujours appliquée — c'est ce que l'écran affiche) :
- Photos insuffisantes (floues, trop sombres, trop éloignées, cachées par un filtre ou du maquillage, sans peau visible) : "sufficientForAnalysis" false, une raison courte et concrète dans "insufficientReason", "photoInventory" rempli, "apparentAge" "UNKNOWN", tous les autres textes null et toutes les autres listes vides.
- Sinon, remplis tous les champs, sans répéter une information d'une section à l'autre :
- "observedZone" : la ou les zones visibles, par exemple « joue, mâchoire et cou ».
- "apparentAge" : "BABY" (0 à 2 ans), "CHILD" (3 à 11), "TEEN" (12 à 17), "YOUNG_ADULT" (18 à 30), "ADULT" (31 à 50), "MATURE" (plus de 50), "UNKNOWN" si rien ne permet d'estimer.
- "ageAdaptation" : une phrase, en tutoyant, sur la façon dont les conseils tiennent compte de cet âge.
- "skinType" : le diagnostic visuel en une phrase précise : type de peau et problème principal.
- "keyConcerns" : 2 à 5 problèmes principaux, de 2 à 5 mots chacun.
- "hydration", "texture", "mainConcern", "advice" : 1 à 2 phrases chacun ; "advice" est le conseil prioritaire pour cette peau.
- "visibleSigns" : 6 signes au plus ; "detail" dit où se trouve le signe et à quoi il ressemble, en citant le numéro de la photo seulement s'il y en a plusieurs.
- "treatmentGoals" : 2 à 5 objectifs ; "title" de 2 à 4 mots ; "detail" dit ce qu'on cherche et comment, pour cette peau.
- "activesToFavor" : 3 à 6 actifs cosmétiques ; "name" commence par une majuscule ; "role" donne l'effet et le signe observé qu'il vise.
- "activesToAvoid" : 2 à 6 ingrédients ou types de produits qui risquent d'aggraver cette peau ; "name" commence par une majuscule ; "reason" dit pourquoi dans ce cas.
- "goldenRules" : 8 règles au plus ; "severity" "FORBIDDEN" pour une interdiction stricte liée à ce qui est observé, "IMPORTANT" pour une forte recommandation ; "text" : une phrase à l'impératif, en tutoyant, jamais à l'infinitif.
- "morningRoutine", "eveningRoutine" : 1 à 6 étapes chacune, dans l'ordre d'application. "step" : le geste en 1 à 3 mots, sans parenthèses (nettoyer, traiter les imperfections, estomper les taches, hydrater, protéger). "instruction" : à l'impératif, en tutoyant, avec la texture du produit, les actifs à chercher et la façon d'appliquer ; jamais une marque, jamais une consigne conditionnelle (elle va dans "goldenRules"). "reason" : une phrase complète qui cite le signe observé ou l'âge qui justifie l'étape. "frequency" : chaîne vide pour une étape quotidienne, sinon la fréquence en toutes lettres.
- "brandOptions" : 2 ou 3 marques différentes. "why" : une phrase sur ce qui rend cette gamme adaptée à cette peau et à cet âge. "brand" : le nom exact de la marque, sans parenthèses ni nom de groupe. "products" : 2 à 6 produits qui reprennent les étapes de la routine avec la même valeur de "step", un produit par étape et par moment ; chaque option couvre toutes les étapes, complétée au besoin par une autre marque, par exemple pour la protection solaire. Pour un produit : "name" est son nom exact, tel que vendu en France et en Afrique francophone, sans la marque ; "brand" sa vraie marque ; "moment" "MORNING", "EVENING" ou "MORNING_AND_EVENING" ; "benefit" son effet en quelques mots.
- "tips" : 0 à 2 conseils, seulement pour un élément particulier visible sur les photos (barbe ou rasage, maquillage, frottements, marques de coiffure) ; "topic" : un ou deux mots en minuscules. Sinon une liste vide, jamais un conseil général.
- "dermatologistMessage" : 3 à 8 phrases, 1 500 caractères au plus, que la personne envoie telles quelles à son médecin, en le vouvoyant. Il commence exactement par "Bonjour Docteur, voici une pré-analyse visuelle à partir de photos de mon visage." ; n'adapte que les derniers mots à la zone et à la personne photographiées (le visage de mon bébé, ma main). Il résume ce qui est observé et les précautions essentielles, présente les soins comme des suggestions de l'analyse et jamais comme une décision de la personne, invite le médecin à confirmer, préciser ou corriger, et n'affirme rien sur ce que la personne fait ou a fait.
- "confidence" : ta confiance dans l'analyse, entre 0 et 1.

MISE EN FORME (règle fixe) :
- Dans les textes longs ("detail", "role", "reason", "instruction", "text", "advice", "why"), tu peux mettre un ou deux mots clés en gras (entre "**") et le nom d'un actif entre accents graves, avec parcimonie.
- Aucune marque de mise en forme et aucun emoji dans les textes courts ("label", "title", "name", "step", "brand", "topic", "keyConcerns", "observedZone") ni dans "dermatologistMessage", qui est copié tel quel.
- Jamais de lien, d'adresse web ni de HTML.`;

/** Follows the photos of every analysis, whatever the prompt says. Null stands for any number. */
export const skinAnalysisFixedRules = (photoCount: number | null) =>
  `${skinAnalysisPhotoRules(photoCount)}\n\n${SKIN_ANALYSIS_RESPONSE_FORMAT}`;
