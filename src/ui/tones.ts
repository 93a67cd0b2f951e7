/*
 * Ties each message tone to its icon; a `Tone` without one fails type checking.
 */
import type { IconName } from './Icon';

export type Tone = 'info' | 'success' | 'warning' | 'danger';

export const toneIcon: Record<Tone, IconName> = {
  info: 'information-circle',
  success: 'checkmark-circle',
  warning: 'warning',
  danger: 'alert-circle',
};
