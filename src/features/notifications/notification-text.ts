/** The values for a notification's text, as the database stores them. */
export type TemplateValues = Record<string, unknown> | null | undefined;

const SCAN_KINDS: Partial<Record<string, string>> = {
  SKIN_ANALYSIS: 'SCAN_GIFTED_SKIN',
  PRODUCT_AUTHENTICITY: 'SCAN_GIFTED_PRODUCT',
};

export function scanGiftTypeKey(type: string, values: TemplateValues): string {
  if (type !== 'SCAN_GIFTED') return type;
  return SCAN_KINDS[String(values?.action)] ?? type;
}

export function identityVerificationTypeKey(type: string, values: TemplateValues): string {
  if (!type.startsWith('IDENTITY_VERIFICATION_')) return type;
  // Only teams of Pages hand in evidence that staff read, so there is one text for it.
  if (type === 'IDENTITY_VERIFICATION_EVIDENCE_SUBMITTED') return `${type}_PAGE`;
  if (!values?.kind) return type;
  if (values.kind === 'PROFILE') return `${type}_PROFILE`;
  const hasBadge = type === 'IDENTITY_VERIFICATION_APPROVED' && values.badge === true;
  return `${type}_${hasBadge ? 'PAGE_BADGE' : 'PAGE'}`;
}

/** What stops an automation is most often something that it names and that is gone. */
const PAUSE_KINDS: Partial<Record<string, string>> = {
  CREATOR_LOST_PERMISSION: 'AUTOMATION_PAUSED_AUTHOR',
  UNEXPECTED_ERROR: 'AUTOMATION_PAUSED_ERROR',
};

/** The text of a notification, as a key below "notifications:types.". */
export function notificationTypeKey(
  type: string,
  values: TemplateValues,
  removedKind?: string | null,
): string {
  if (type === 'CONTENT_REMOVED' && removedKind) return `${type}_${removedKind.toUpperCase()}`;
  if (type === 'AUTOMATION_PAUSED') return PAUSE_KINDS[String(values?.reason)] ?? type;
  return type === 'SCAN_GIFTED'
    ? scanGiftTypeKey(type, values)
    : identityVerificationTypeKey(type, values);
}

const wholeNumber = (value: unknown) =>
  Number.isInteger(value) && (value as number) > 0 ? String(value) : '';

export function scanGiftVariables(
  values: TemplateValues,
  qualityLabels: Partial<Record<string, string>>,
): { count: string; days: string; quality: string } {
  const quality = values?.quality;
  return {
    count: wholeNumber(values?.count) || '1',
    days: wholeNumber(values?.days),
    quality: typeof quality === 'string' ? (qualityLabels[quality] ?? '') : '',
  };
}

/** All values that a text may contain; missing ones are empty. */
export const textVariables = (
  type: string,
  values: TemplateValues,
  actorName: string,
  qualityLabels: Partial<Record<string, string>>,
): Record<string, string> => ({
  name: type === 'AUTOMATION_PAUSED' ? String(values?.automationName ?? actorName) : actorName,
  level: String(values?.level ?? ''),
  requiredLevel: String(values?.requiredLevel ?? ''),
  ...scanGiftVariables(values, qualityLabels),
});

/** A text written for this notification only, instead of the one of its type. */
export function ownText(type: string, values: TemplateValues): string | undefined {
  const text = values?.text;
  return (type !== 'AUTOMATION_PAUSED' && typeof text === 'string' && text.trim()) || undefined;
}
