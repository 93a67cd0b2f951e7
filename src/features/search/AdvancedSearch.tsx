/*
 * Draws the card that switches the filters of a product search on, folds them open or shut and
 * resets them. The form, the left-out sections and the switch belong to the parent and change
 * through its callbacks; the card itself remembers just whether it is open and whether to show the
 * notice about a plan. The fields and the reset button appear only while the filters are in force,
 * which takes both the switch and a plan.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { CheckRow } from '#/ui/CheckRow';
import { Icon } from '#/ui/Icon';
import { Notice } from '#/ui/Notice';
import { Tap } from '#/ui/Tap';
import { Switch } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { FilterFields } from './FilterFields';
import { type FilterForm, NO_FILTERS } from './product-filters';
import type { Section } from './search';

/**
 * Sections with a box of their own. One that is not named here cannot be left out from this card.
 */
const MAY_BE_LEFT_OUT = ['accounts', 'pages', 'posts'] as const;

/** Filters for products, for those with a plan; others are told of it once they try. */
export function AdvancedSearch({
  access,
  on,
  onSwitch,
  form,
  onForm,
  leftOut,
  onLeftOut,
  onPlans,
}: {
  /** Whether the acting identity has a plan; undefined until that is known. */
  access: boolean | undefined;
  /**
   * What the switch shows. It does not put the filters in force by itself.
   */
  on: boolean;
  onSwitch: (on: boolean) => void;
  form: FilterForm;
  onForm: (form: FilterForm) => void;
  /**
   * Holds the sections taken out, not those kept, so an empty list means that all are searched.
   */
  leftOut: Section[];
  onLeftOut: (sections: Section[]) => void;
  onPlans: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('common');
  // Starts open, so that the fields show as soon as the filters are first switched on.
  const [isOpen, setOpen] = useState(true);
  const [needsPlan, setNeedsPlan] = useState(false);
  // Comparing with true keeps an `access` that is still undefined from counting as a plan. If the
  // plan ends while the switch is on, the filters disappear though `on` stays true.
  const inForce = on && access === true;
  return (
    <Card>
      <View style={styles.head}>
        <Tap
          aria-label={t('search.advanced.title')}
          aria-expanded={inForce && isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.title}
        >
          <View style={styles.fill}>
            <View style={styles.line}>
              <Txt weight="semibold">{t('search.advanced.title')}</Txt>
              <Icon
                name={inForce && isOpen ? 'chevron-up' : 'chevron-down'}
                size={iconSize.sm}
                color={colors.textSecondary}
              />
            </View>
            <Txt size="sm" color="textSecondary">
              {t('search.advanced.subtitle')}
            </Txt>
          </View>
        </Tap>
        <Switch
          label={t('search.advanced.title')}
          value={on}
          disabled={access === undefined}
          onChange={(value) => {
            // Switching on without a plan shows the notice and stops at the next line, so
            // `onSwitch` is not called and `on` keeps its value. Switching off gets past that
            // check with or without a plan, and takes the notice away.
            setNeedsPlan(value && !access);
            if (value && !access) return;
            onSwitch(value);
            // The title can be tapped while the filters are off, which flips `isOpen` unseen.
            // Without this line, the filters could be switched on and stay folded.
            if (value) setOpen(true);
          }}
        />
      </View>
      {needsPlan && (
        <Notice tone="info" text={t('search.advanced.premiumRequired')}>
          <Button compact kind="ghost" title={t('search.advanced.premiumCta')} onPress={onPlans} />
        </Notice>
      )}
      {inForce && isOpen && (
        <>
          <Txt size="sm" weight="semibold">
            {t('search.advanced.include.title')}
          </Txt>
          {MAY_BE_LEFT_OUT.map((section) => (
            <CheckRow
              key={section}
              label={t(`search.${section}`)}
              checked={!leftOut.includes(section)}
              onChange={(included) =>
                onLeftOut(
                  included ? leftOut.filter((one) => one !== section) : [...leftOut, section],
                )
              }
            />
          ))}
          <View style={[styles.divider, { backgroundColor: colors.border }]} />
          <FilterFields form={form} onForm={onForm} />
        </>
      )}
      {inForce && (
        <Button
          compact
          kind="ghost"
          title={t('search.advanced.reset')}
          onPress={() => {
            // The switch stays on: just the form and the left-out sections go back to their start.
            // Both are needed, as the parent keeps them apart.
            onForm(NO_FILTERS);
            onLeftOut([]);
          }}
        />
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  title: { flex: 1, minHeight: minTouchTarget, justifyContent: 'center' },
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  divider: { height: 1 },
});
