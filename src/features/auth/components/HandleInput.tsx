/*
 * Presets a `TextField` for handles of up to 30 characters, with an "@" drawn in front that is not
 * part of the value. The props are spread last, so `leading` is left out of their type to keep the
 * "@" from being replaced.
 */
import { StyleSheet } from 'react-native';
import { TextField, type TextFieldProps } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';

/** The unique name of a person or Page, behind its "@". */
export function HandleInput(props: Omit<TextFieldProps, 'leading'>) {
  return (
    <TextField
      autoCapitalize="none"
      autoCorrect={false}
      spellCheck={false}
      maxLength={30}
      leading={
        <Txt color="textSecondary" aria-hidden style={styles.at}>
          @
        </Txt>
      }
      {...props}
    />
  );
}

/**
 * The negative margin draws the typed text closer to the "@".
 */
const styles = StyleSheet.create({ at: { paddingLeft: 12, marginRight: -spacing.sm } });
