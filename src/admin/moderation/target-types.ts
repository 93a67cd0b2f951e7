import type { IconName } from '#/ui/Icon';
import type { ModerationTargetType } from '../entities/decisions';
import type { PillTone } from '../kit/dashboard-kit';

/** How each kind of case looks. */
export const TARGET_TYPES: Record<ModerationTargetType, { icon: IconName; tone: PillTone }> = {
  post: { icon: 'document-text-outline', tone: 'primary' },
  comment: { icon: 'chatbubble-outline', tone: 'info' },
  product: { icon: 'pricetag-outline', tone: 'warning' },
  account: { icon: 'person-outline', tone: 'info' },
  page: { icon: 'storefront-outline', tone: 'success' },
  review: { icon: 'star-outline', tone: 'warning' },
  image_scan: { icon: 'eye-off-outline', tone: 'danger' },
};
