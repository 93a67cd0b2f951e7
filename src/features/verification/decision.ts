// What the outside service found about somebody's papers. Its answers are stored as they come, so any part
// may be missing or of another form.

type Found = Record<string, unknown>;

const isObject = (value: unknown): value is Found =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const listOf = (value: unknown) => (Array.isArray(value) ? value.filter(isObject) : []);

/** The checks of a decision, each at its first run, with all their warnings. */
export function readDecision(decision: unknown) {
  const checkOf = (key: string) => (isObject(decision) ? (listOf(decision[key])[0] ?? null) : null);
  const checks = {
    idv: checkOf('id_verifications'),
    faceMatch: checkOf('face_matches'),
    liveness: checkOf('liveness_checks'),
    ipAnalysis: checkOf('ip_analyses'),
  };
  const done = Object.values(checks).filter((check) => check !== null);
  return {
    ...checks,
    warnings: done.flatMap((check) => listOf(check.warnings)),
    hasAnything: done.length > 0,
  };
}

export type DecisionView = ReturnType<typeof readDecision>;

/** The photos of a check, and where a decision names them. */
const PHOTOS = {
  PORTRAIT: ['idv', 'portrait_image'],
  ID_FRONT: ['idv', 'front_image'],
  ID_BACK: ['idv', 'back_image'],
  FACE_SOURCE: ['faceMatch', 'source_image'],
  FACE_TARGET: ['faceMatch', 'target_image'],
} as const;

export type IdentityDocumentType = keyof typeof PHOTOS;

/** The address under which the service shows a photo for a while. */
export function photoAddress(view: DecisionView, docType: IdentityDocumentType): string | null {
  const [check, field] = PHOTOS[docType];
  const address = view[check]?.[field];
  return typeof address === 'string' && address ? address : null;
}

export function photosOf(decision: unknown): { docType: IdentityDocumentType; address: string }[] {
  const view = readDecision(decision);
  return (Object.keys(PHOTOS) as IdentityDocumentType[]).flatMap((docType) => {
    const address = photoAddress(view, docType);
    return address ? { docType, address } : [];
  });
}

/** The decision without the addresses of these photos. */
export function withoutPhotos(decision: object, docTypes: readonly IdentityDocumentType[]): object {
  const copy = structuredClone(decision);
  const view = readDecision(copy);
  for (const docType of docTypes) {
    const [check, field] = PHOTOS[docType];
    delete view[check]?.[field];
  }
  return copy;
}

/** A field as it is read; null for none. */
export const factOf = (value: unknown): string | null =>
  (typeof value === 'string' && value) || typeof value === 'number' ? String(value) : null;

export const scoreOf = (value: unknown): string | null =>
  typeof value === 'number' ? `${Math.round(value)}%` : null;

// West is "ouest" in every language of the console.
const COMPASS: Record<string, string> = { W: 'O', NW: 'NO', SW: 'SO' };

/** How far from the document's address the check was made: "12 km (SO)"; null where it isn't known. */
export function distanceOf(value: unknown): string | null {
  if (!isObject(value) || typeof value.distance !== 'number') return null;
  const direction = factOf(value.direction);
  const side = direction && ` (${COMPASS[direction] ?? direction})`;
  return `${Math.round(value.distance)} km${side ?? ''}`;
}
