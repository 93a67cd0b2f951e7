/*
 * Gives each decision, check status, severity and extracted field its icon, and all but the fields
 * a colour. The tables are records over the types of the report, so a value added there doesn't
 * compile until it has a mark here.
 */
import type { IconName } from '#/ui/Icon';
import type { ColorRole } from '#/ui/theme';
import type { CheckStatus, Decision, EXTRACTED_FIELDS, RedFlagSeverity } from '../report';

interface Mark {
  /**
   * The name of a role and not a colour value; it is looked up in the current theme when drawn, as
   * VerdictCard does with colors[color].
   */
  color: ColorRole;
  icon: IconName;
}

export const DECISION_MARKS: Record<Decision, Mark> = {
  AUTHENTIC: { color: 'success', icon: 'checkmark-circle' },
  SUSPICIOUS: { color: 'warning', icon: 'warning' },
  COUNTERFEIT: { color: 'danger', icon: 'close-circle' },
  INSUFFICIENT: { color: 'textSecondary', icon: 'help-circle' },
};

/**
 * INCONCLUSIVE and NOT_APPLICABLE share a colour, so the icon alone tells them apart.
 */
export const CHECK_MARKS: Record<CheckStatus, Mark> = {
  PASS: { color: 'success', icon: 'checkmark-circle' },
  FAIL: { color: 'danger', icon: 'alert-circle' },
  WARNING: { color: 'warning', icon: 'warning' },
  INCONCLUSIVE: { color: 'textSecondary', icon: 'help-circle-outline' },
  NOT_APPLICABLE: { color: 'textSecondary', icon: 'ellipse-outline' },
};

/** The gravest first. */
export const SEVERITY_MARKS: Record<RedFlagSeverity, Mark & { rank: number }> = {
  CRITICAL: { color: 'danger', icon: 'close-circle', rank: 0 },
  HIGH: { color: 'danger', icon: 'alert-circle', rank: 1 },
  MEDIUM: { color: 'warning', icon: 'warning', rank: 2 },
  LOW: { color: 'textSecondary', icon: 'information-circle', rank: 3 },
};

/**
 * Only the icons are taken from here; the order of the rows comes from EXTRACTED_FIELDS, so moving
 * an entry changes nothing on the screen.
 */
export const FIELD_ICONS: Record<(typeof EXTRACTED_FIELDS)[number], IconName> = {
  brand: 'pricetag-outline',
  productName: 'cube-outline',
  volume: 'beaker-outline',
  countryOfOrigin: 'flag-outline',
  lotNumber: 'barcode-outline',
  expirationDate: 'calendar-outline',
  manufacturingDate: 'construct-outline',
  distributorAddress: 'location-outline',
  contactEmail: 'mail-outline',
  contactPhone: 'call-outline',
  contactWebsite: 'globe-outline',
  serialCodeValue: 'keypad-outline',
};
