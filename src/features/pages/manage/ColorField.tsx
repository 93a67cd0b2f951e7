/*
 * Lets a colour be picked from swatches or typed as a code, and hands each choice to the parent
 * through `onChange`. The parent owns the chosen colour; only unfinished text is held here, and
 * while it isn't null it takes precedence over `value` in the text field. Swatches, the clear
 * button and a complete code all go through `choose`, which drops that text so that the field
 * follows `value` again.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { getContrastingTextColor } from '#/ui/contrast';
import { FieldLabel } from '#/ui/FieldLabel';
import { Icon } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { isHexColor, SHOP_COLOR_SWATCHES } from '../page-settings';

/** A shop's colour: one of a few, or any by its code. */
export function ColorField({
  value,
  onChange,
}: {
  /**
   * Null while no colour is chosen: no swatch is checked then, and the clear button is left out.
   */
  value: string | null;
  onChange: (color: string | null) => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // The colour changes once a complete code is typed; leaving the field shows the current code again.
  const [typed, setTyped] = useState<string | null>(null);
  // Without the reset, a half-typed code would go on covering the colour that was just picked from
  // a swatch.
  const choose = (color: string | null) => {
    setTyped(null);
    onChange(color);
  };
  // An emptied field reaches the parent as null, not as ''. Text that `isHexColor` refuses stays
  // in `typed`, so the parent never gets an unfinished code: after `#D6` the former colour still
  // stands, and leaving the field shows it again.
  const type = (text: string) => {
    if (text === '' || isHexColor(text)) choose(text || null);
    else setTyped(text);
  };
  return (
    <View style={styles.field}>
      <FieldLabel>{t('editShop.colorLabel')}</FieldLabel>
      <Txt size="sm" color="textSecondary">
        {t('editShop.colorHint')}
      </Txt>
      <View role="radiogroup" aria-label={t('editShop.colorLabel')} style={styles.swatches}>
        {SHOP_COLOR_SWATCHES.map((color) => (
          <Tap
            key={color}
            role="radio"
            aria-label={color}
            aria-checked={color === value}
            onPress={() => choose(color)}
            style={[styles.target, color === value && { borderColor: colors.textPrimary }]}
          >
            <View style={[styles.swatch, { backgroundColor: color }]}>
              {color === value && (
                <Icon name="checkmark" size={iconSize.md} color={getContrastingTextColor(color)} />
              )}
            </View>
          </Tap>
        ))}
        {value && (
          <IconButton
            icon="close-circle-outline"
            label={t('editShop.colorClear')}
            color="textSecondary"
            onPress={() => choose(null)}
          />
        )}
      </View>
      <TextField
        hideLabel
        label={t('editShop.colorLabel')}
        placeholder="#D63384"
        autoCapitalize="characters"
        autoCorrect={false}
        maxLength={7}
        value={typed ?? value ?? ''}
        onChangeText={type}
        onBlur={() => setTyped(null)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.sm },
  swatches: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  target: {
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: radius.full,
  },
  swatch: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
});
