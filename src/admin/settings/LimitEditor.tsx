import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { TierLimitRow } from '#/features/billing/plans/plans';
import { Card } from '#/ui/Card';
import { IconButton } from '#/ui/IconButton';
import { Notice } from '#/ui/Notice';
import { NumberField } from '#/ui/NumberField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill } from '../kit/dashboard-kit';
import { EditorActions, EditorRow, Feedback, SwitchChip } from '../kit/editor-parts';
import { textOr } from '../kit/text-or';
import { useEditor } from '../kit/use-editor';
import {
  changedLimitValues,
  hasLoweredLimit,
  isUnlimitedValue,
  parseLimitText,
  TIER_ORDER,
  validateLimitDraft,
  valueWhenLeavingUnlimited,
} from './limit-rules';
import { saveTierLimits } from './tier-limits';

/** A card in which staff change what each plan allows of one thing. */
export function LimitEditor({ limit }: { limit: TierLimitRow }) {
  const { t } = useTranslation('admin');
  const { limit_key: key, scope, defaults, allows_unlimited: allowsUnlimited } = limit;
  const bounds = { min: limit.min_value, max: limit.max_value };
  const saved = limit.values;
  const tiers = TIER_ORDER[scope].filter((tier) => saved[tier] !== undefined);
  const editor = useEditor(
    Object.fromEntries(tiers.map((tier) => [tier, String(saved[tier])])),
    (typed) => saveTierLimits(key, changedLimitValues(typed, saved, tiers), saved),
    t('tierLimits.saveError'),
  );
  const { values, change, busy } = editor;
  const changed = changedLimitValues(values, saved, tiers);
  const { fieldErrors, orderViolation, valid } = validateLimitDraft(values, tiers, bounds);
  const inWords = (value: number | undefined) =>
    value === undefined ? '—' : isUnlimitedValue(value, limit) ? t('tierLimits.unlimited') : value;

  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <View style={styles.title}>
          <Txt heading={2} weight="bold" style={styles.shrink}>
            {textOr(`tierLimits.limits.${key}.title`, key)}
          </Txt>
          <Pill label={t(`tierLimits.scope.${scope}`)} tone="info" />
        </View>
        <Txt size="sm" color="textSecondary">
          {textOr(`tierLimits.limits.${key}.description`, '')}
        </Txt>
      </View>
      {tiers.map((id) => {
        const tier = t(`tierLimits.tiers.${id}`);
        const typed = parseLimitText(values[id]);
        const isUnlimited = typed !== null && isUnlimitedValue(typed, limit);
        const factory = defaults[id];
        const error = fieldErrors[id];
        return (
          <EditorRow
            key={id}
            title={tier}
            hint={`${t('tierLimits.savedHint', { value: inWords(saved[id]) })} · ${t('tierLimits.factoryHint', { value: inWords(factory) })}`}
            moved={editor.moved(id) && inWords(saved[id])}
          >
            <View style={styles.control}>
              {allowsUnlimited && (
                <SwitchChip
                  text={t('tierLimits.unlimited')}
                  label={t('tierLimits.unlimitedToggleLabel', { tier })}
                  value={isUnlimited}
                  disabled={busy}
                  onChange={(on) =>
                    change({
                      [id]: String(
                        on ? bounds.max : valueWhenLeavingUnlimited([saved[id], factory], bounds),
                      ),
                    })
                  }
                />
              )}
              <View style={styles.field}>
                <NumberField
                  hideLabel
                  label={t('tierLimits.valueLabel', { tier })}
                  maxDigits={9}
                  textAlign="right"
                  value={values[id]}
                  editable={!busy}
                  isInvalid={id === orderViolation?.lower || id === orderViolation?.higher}
                  error={error && t(`tierLimits.fieldError.${error}`, bounds)}
                  onChangeText={(text) => change({ [id]: text })}
                  style={styles.input}
                />
                <IconButton
                  icon="refresh-outline"
                  label={t('tierLimits.resetFieldLabel', { tier })}
                  disabled={busy || factory === undefined}
                  onPress={() => change({ [id]: String(factory) })}
                />
              </View>
            </View>
          </EditorRow>
        );
      })}
      <Txt size="xs" color="textSecondary">
        {t('tierLimits.boundsHint', bounds)}
        {allowsUnlimited && ` ${t('tierLimits.unlimitedHint', bounds)}`}
      </Txt>
      {orderViolation && (
        <Notice
          tone="danger"
          text={t('tierLimits.orderError', {
            higher: t(`tierLimits.tiers.${orderViolation.higher}`),
            lower: t(`tierLimits.tiers.${orderViolation.lower}`),
          })}
        />
      )}
      {hasLoweredLimit(changed, saved) && (
        <Notice
          tone="warning"
          text={textOr(
            `tierLimits.limits.${key}.lowerWarning`,
            t(`tierLimits.lowerWarning.${scope}`),
          )}
        />
      )}
      <Feedback {...editor} saved={t('tierLimits.saveSuccess')} />
      <EditorActions
        editor={editor}
        canSave={valid && Object.keys(changed).length > 0}
        updatedAt={limit.updated_at}
        onFactory={() =>
          change(Object.fromEntries(tiers.map((tier) => [tier, String(defaults[tier] ?? '')])))
        }
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.lg },
  head: { gap: spacing.xs },
  title: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: spacing.sm },
  shrink: { flexShrink: 1 },
  control: { gap: spacing.xs },
  field: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.xs },
  input: { flex: 1 },
});
