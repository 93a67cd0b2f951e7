/*
 * Lets the person declare the kind of brand by choosing one of two cards that behave as radio
 * buttons. The choice is held by the parent: chosen comes in, a press goes out through onChoose,
 * and the cards are redrawn from the new value. KINDS is the one source for the cards, their texts
 * and icons, and the type of the choice.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';

/**
 * The cards stand in this order. Each text is the last part of a translation key, so 'artisanal'
 * is looked up as authenticity.brandContext.artisanal. Without "as const" these would be plain
 * strings, and neither the type below nor the keys could be checked.
 */
const KINDS = [
  { context: 'INTERNATIONAL', text: 'international', icon: 'globe-outline' },
  { context: 'ARTISANAL', text: 'artisanal', icon: 'storefront-outline' },
] as const;

/**
 * Derived from the list, so a kind added there becomes part of the type, and a lookup by context,
 * such as the obstacles of the capture screen, has to cover it.
 */
export type DeclaredBrandContext = (typeof KINDS)[number]['context'];

/** What kind of brand the product is of: only known brands can be compared with what they publish. */
export function BrandContext({
  chosen,
  onChoose,
  disabled,
}: {
  chosen: DeclaredBrandContext | null;
  onChoose: (context: DeclaredBrandContext) => void;
  disabled: boolean;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const title = t('authenticity.brandContext.title');
  return (
    <View role="radiogroup" aria-label={title} style={styles.group}>
      <View>
        <Txt weight="semibold">{title}</Txt>
        <Txt size="sm" color="textSecondary">
          {t('authenticity.brandContext.subtitle')}
        </Txt>
      </View>
      <View style={styles.cards}>
        {KINDS.map(({ context, text, icon }) => {
          // With null no card matches, so the group starts with nothing checked. Pressing the
          // chosen card reports the same context again; a choice can be changed here but not taken
          // back.
          const isChosen = context === chosen;
          const label = t(`authenticity.brandContext.${text}`);
          return (
            <Tap
              key={context}
              role="radio"
              aria-label={label}
              aria-checked={isChosen}
              disabled={disabled}
              onPress={() => onChoose(context)}
              style={[
                styles.card,
                { borderColor: colors.border, backgroundColor: colors.surface },
                isChosen && { borderColor: colors.primary, backgroundColor: colors.primaryTint },
                disabled && styles.disabled,
              ]}
            >
              <Icon
                name={icon}
                size={iconSize.lg}
                color={isChosen ? colors.primary : colors.textSecondary}
              />
              <Txt size="sm" weight="medium" center>
                {label}
              </Txt>
            </Tap>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  cards: { flexDirection: 'row', gap: spacing.sm },
  card: {
    flex: 1,
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.md,
    borderWidth: 2,
    borderRadius: radius.lg,
  },
  disabled: { opacity: 0.45 },
});
