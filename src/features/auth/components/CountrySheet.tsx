/*
 * Lists `SUPPORTED_COUNTRIES` in a bottom sheet and reports the one that is pressed. It keeps no
 * state: the caller decides whether it is visible and has to hide it in `onClose`.
 */
import { StyleSheet, View } from 'react-native';
import { BottomSheet } from '#/ui/BottomSheet';
import { CountryFlag } from '#/ui/CountryFlag';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget, spacing } from '#/ui/tokens';
import { SUPPORTED_COUNTRIES, type SupportedCountry } from '../countries';

/**
 * Gives "Norway +47", for instance. The sheet uses it as the spoken label of a row, while the
 * visible text puts the code in brackets: "Norway (+47)".
 */
export const withCallingCode = ({ name, callingCode }: SupportedCountry) =>
  `${name} +${callingCode}`;

/** The list of countries, of which one is picked. */
export function CountrySheet({
  visible,
  title,
  callingCodes,
  onPick,
  onClose,
}: {
  visible: boolean;
  title: string;
  /**
   * Adds the calling code to each row, for choosing a phone prefix; without it a row has the name
   * alone.
   */
  callingCodes?: boolean;
  onPick: (country: SupportedCountry) => void;
  onClose: () => void;
}) {
  return (
    <BottomSheet visible={visible} title={title} maxHeight="60%" onClose={onClose}>
      <View>
        {SUPPORTED_COUNTRIES.map((country) => (
          <Tap
            key={country.iso2}
            aria-label={callingCodes ? withCallingCode(country) : country.name}
            onPress={() => {
              // The pick is reported before the sheet is asked to close, so `onPick` need not
              // close it.
              onPick(country);
              onClose();
            }}
            style={styles.row}
          >
            <CountryFlag iso2={country.iso2} />
            <Txt style={styles.name}>
              {callingCodes ? `${country.name} (+${country.callingCode})` : country.name}
            </Txt>
          </Tap>
        ))}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    minHeight: minTouchTarget,
    paddingVertical: 12,
  },
  name: { flex: 1 },
});
