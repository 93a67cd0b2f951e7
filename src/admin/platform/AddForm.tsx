import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { TextField, type TextFieldProps } from '#/ui/TextField';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';

const EMPTY = { name: '', reason: '' };
const REASON_LENGTH = 200;

/** What is typed to add something, with a reason. Held by the screen, so that it outlives a change of tab. */
export const useAddDraft = () => useState(EMPTY);

export function AddForm({
  draft: [draft, setDraft],
  namePlaceholder,
  reasonPlaceholder,
  button,
  add,
  error,
  ...nameField
}: {
  draft: ReturnType<typeof useAddDraft>;
  namePlaceholder: string;
  reasonPlaceholder: string;
  button: string;
  add: (name: string, reason: string | null) => Promise<unknown>;
  /** Of what else is done here. */
  error?: string | null;
} & Pick<TextFieldProps, 'maxLength' | 'autoCapitalize' | 'inputMode'>) {
  const name = draft.name.trim();
  const adding = useAction(async () => {
    await add(name, draft.reason.trim() || null);
    // The next one may have been begun meanwhile.
    setDraft((now) => (now === draft ? EMPTY : now));
  });
  const submit = () => {
    if (name) void adding.run();
  };
  return (
    <View style={styles.form}>
      <View style={styles.fields}>
        <TextField
          hideLabel
          label={namePlaceholder}
          placeholder={namePlaceholder}
          autoCorrect={false}
          value={draft.name}
          onChangeText={(text) => setDraft((now) => ({ ...now, name: text }))}
          onSubmitEditing={submit}
          style={styles.field}
          {...nameField}
        />
        <TextField
          hideLabel
          label={reasonPlaceholder}
          placeholder={reasonPlaceholder}
          maxLength={REASON_LENGTH}
          value={draft.reason}
          onChangeText={(text) => setDraft((now) => ({ ...now, reason: text }))}
          onSubmitEditing={submit}
          style={styles.field}
        />
        <Button title={button} busy={adding.busy} disabled={!name} onPress={submit} />
      </View>
      <ErrorTooltip message={adding.error ?? error} />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.sm },
  fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  field: { flexGrow: 1, flexShrink: 1, flexBasis: 200 },
});
