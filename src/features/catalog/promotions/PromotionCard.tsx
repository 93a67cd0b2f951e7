/*
 * Shows one promo code as a card whose heading opens and closes a panel of details. The parent
 * decides whether the card is open and whether it is busy, and carries out switching, editing and
 * deleting. The component first works out its texts from the promotion, then uses them both for
 * the visible lines and for the accessibility hint of the heading. The uses of the code are
 * mounted only while the card is open, and the edit button stands in that panel too.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { formatNumericDate } from '#/ui/dates';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { PromotionUses } from './PromotionUses';
import { lastValidDay, type Promotion } from './promotion-form';

/** A promo code; opened, it shows its dates and who used it. */
export function PromotionCard({
  pageId,
  promotion,
  busy,
  expanded,
  onExpand,
  onSwitch,
  onEdit,
  onDelete,
}: {
  /**
   * Needed only to look up the uses of the code.
   */
  pageId: string;
  promotion: Promotion;
  /**
   * Blocks the switch alone; opening, editing and deleting stay possible.
   */
  busy: boolean;
  expanded: boolean;
  /**
   * Called on each press of the heading, open or closed, so the handler has to toggle.
   */
  onExpand: () => void;
  /**
   * Declared without an argument, so the handler has to take the direction from the promotion's
   * status.
   */
  onSwitch: () => void;
  onEdit: () => void;
  onDelete: () => void;
}) {
  const colors = useColors();
  const { t, i18n } = useTranslation('pages');
  const { code, status, discount_value: value, starts_at, expires_at } = promotion;
  const dateOf = (moment: string | Date) => formatNumericDate(moment, i18n.language);
  // The stored expiry goes through `lastValidDay` before it is formatted, so use this value, not
  // `expires_at`, wherever a date is shown. Without an expiry it stays empty: the expiry line
  // disappears and the panel falls back to `noExpiryLabel`.
  const lastDay = expires_at && dateOf(lastValidDay(expires_at));
  // Judged by `status` alone; the card doesn't compare `expires_at` with the clock.
  const isExpired = status === 'EXPIRED';
  const isSuspended = status === 'SUSPENDED';
  // Whatever is not `PERCENTAGE` is worded as a fixed amount.
  const discount =
    promotion.discount_type === 'PERCENTAGE'
      ? t('promotions.summaryPercentage', { value })
      : t('promotions.summaryFixed', { value });
  // A product without a known name gets a general text, so the terms still say that the code is
  // limited to one product.
  const scope =
    promotion.scope === 'ALL_PRODUCTS'
      ? t('promotions.allProductsLabel')
      : (promotion.product_name ?? t('promotions.unknownProduct'));
  const terms = `${discount} — ${scope}`;
  // `&&` hands on the empty value when there is no last day, and `filter(Boolean)` then drops it
  // from the hint.
  const expiry = lastDay && t('promotions.expiresOn', { date: lastDay });
  // False for a code that is neither expired nor suspended, which adds nothing to the hint.
  const state = isExpired
    ? t('promotions.expiredLabel')
    : isSuspended && t('promotions.suspendedLabel');
  // For an expired or suspended code the switch is disabled, and its label gives the reason. In
  // other cases the label stays `activeLabel`, and the position of the switch tells whether the
  // code is on.
  const switchLabel = isExpired ? 'expiredLabel' : isSuspended ? 'suspendedLabel' : 'activeLabel';
  return (
    <View style={[styles.card, { backgroundColor: colors.surface, borderColor: colors.border }]}>
      <View style={styles.row}>
        <Tap
          aria-label={`${code} — ${t(expanded ? 'promotions.collapseLabel' : 'promotions.expandLabel')}`}
          accessibilityHint={[terms, expiry, state].filter(Boolean).join(', ')}
          aria-expanded={expanded}
          onPress={onExpand}
          style={styles.words}
        >
          <View style={styles.code}>
            <Txt weight="bold">{code}</Txt>
            <Icon
              name={expanded ? 'chevron-up' : 'chevron-down'}
              size={iconSize.sm}
              color={colors.textSecondary}
            />
          </View>
          <Txt size="sm">{terms}</Txt>
          {expiry && (
            <Txt size="sm" color={isExpired ? 'danger' : 'textSecondary'}>
              {isExpired ? `${expiry} — ${state}` : expiry}
            </Txt>
          )}
          {isExpired && (
            <Txt size="xs" color="textSecondary">
              {t('promotions.expiredHint')}
            </Txt>
          )}
          {isSuspended && (
            <>
              <View style={styles.code}>
                <Icon name="lock-closed" size={iconSize.sm} color={colors.warning} />
                <Txt size="sm" color="warning" style={styles.fill}>
                  {state}
                </Txt>
              </View>
              <Txt size="xs" color="textSecondary">
                {t('promotions.suspendedHint')}
              </Txt>
            </>
          )}
        </Tap>
        <Switch
          label={t(`promotions.${switchLabel}`)}
          value={status === 'ACTIVE'}
          disabled={busy || isExpired || isSuspended}
          onChange={onSwitch}
        />
        <IconButton
          icon="trash-outline"
          color="danger"
          size={iconSize.md}
          label={t('promotions.deleteLabel')}
          onPress={onDelete}
        />
      </View>
      {expanded && (
        <View style={[styles.panel, { borderTopColor: colors.border }]}>
          <View style={styles.dates}>
            <LabelledDate
              label={t('promotions.startsAtLabel')}
              value={starts_at ? dateOf(starts_at) : t('promotions.noStartLabel')}
            />
            <LabelledDate
              label={t('promotions.expiresAtLabel')}
              value={lastDay || t('promotions.noExpiryLabel')}
            />
          </View>
          <Txt heading={3} weight="semibold">
            {t('promotions.usageTitle')}
          </Txt>
          <PromotionUses pageId={pageId} code={code} />
          <Button
            compact
            kind="secondary"
            icon="create-outline"
            title={t('promotions.editButton')}
            aria-label={t('promotions.editButtonLabel')}
            onPress={onEdit}
          />
        </View>
      )}
    </View>
  );
}

/**
 * `fill` gives both dates the same share of the row, however long their texts are.
 */
const LabelledDate = ({ label, value }: { label: string; value: string }) => (
  <View style={styles.fill}>
    <Txt size="xs" color="textSecondary">
      {label}
    </Txt>
    <Txt weight="medium">{value}</Txt>
  </View>
);

/**
 * The padding sits on `words` and `panel` rather than on `card`, so the area that can be pressed
 * reaches the edge and the line above the panel runs across the whole card.
 */
const styles = StyleSheet.create({
  card: { marginBottom: 12, borderWidth: 1, borderRadius: radius.lg },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, paddingRight: spacing.xs },
  words: { flex: 1, gap: 2, padding: spacing.md },
  code: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  fill: { flex: 1 },
  panel: { gap: spacing.sm, padding: spacing.md, borderTopWidth: 1 },
  dates: { flexDirection: 'row', gap: spacing.md },
});
