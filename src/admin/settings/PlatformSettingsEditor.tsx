import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { IconButton } from '#/ui/IconButton';
import { Notice } from '#/ui/Notice';
import { NumberField } from '#/ui/NumberField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { EditorActions, EditorRow, Feedback } from '../kit/editor-parts';
import { textOr } from '../kit/text-or';
import { useEditor } from '../kit/use-editor';
import { type PlatformSetting, savePlatformSettings } from './platform-settings';
import {
  changedSettingValues,
  DAYS_PER_MONTH,
  hasLoweredSetting,
  RETENTION_IDENTITY_KEY,
  RETENTION_ROWS_KEY,
  savedValues,
  validatePlatformSettingsDraft,
} from './setting-rules';

interface Props {
  settings: PlatformSetting[];
  /** The texts of the card; those about data retention where none are given. */
  introText?: string;
  /** Null where nothing is lost by a lower value. */
  lowerWarningText?: string | null;
  saveSuccessText?: string;
  saveErrorText?: string;
}

const texts = 'tierLimits.retention';

/** A card in which staff change some settings of the platform. */
export function PlatformSettingsEditor({
  settings,
  introText,
  lowerWarningText,
  saveSuccessText,
  saveErrorText,
}: Props) {
  const { t } = useTranslation('admin');
  const saved = savedValues(settings);
  const editor = useEditor(
    Object.fromEntries(settings.map(({ key, value }) => [key, String(value)])),
    (typed) => savePlatformSettings(changedSettingValues(typed, settings), saved),
    saveErrorText ?? t(`${texts}.saveError`),
  );
  const { values, change, busy } = editor;
  const changed = changedSettingValues(values, settings);
  const { fieldErrors, rowsBeforeIdentity, valid } = validatePlatformSettingsDraft(
    values,
    settings,
  );
  const months = Number(values[RETENTION_ROWS_KEY]);

  return (
    <Card style={styles.card}>
      <Txt size="sm" color="textSecondary">
        {introText ?? t(`${texts}.intro`)}
      </Txt>
      {settings.map(({ key, unit: unitCode, default_value, min_value: min, max_value: max }) => {
        const title = textOr(`${texts}.settings.${key}.title`, key);
        const unit = textOr(`${texts}.unit.${unitCode}`, unitCode);
        const error = fieldErrors[key];
        return (
          <EditorRow
            key={key}
            title={title}
            description={textOr(`${texts}.settings.${key}.description`, '')}
            hint={[
              t('tierLimits.savedHint', { value: `${saved[key]} ${unit}` }),
              t('tierLimits.factoryHint', { value: `${default_value} ${unit}` }),
              t(`${texts}.boundsHint`, { min, max, unit }),
            ].join(' · ')}
            moved={editor.moved(key) && `${saved[key]} ${unit}`}
          >
            <View style={styles.field}>
              <NumberField
                hideLabel
                label={t(`${texts}.valueLabel`, { title })}
                unit={unit}
                maxDigits={9}
                textAlign="right"
                value={values[key]}
                editable={!busy}
                isInvalid={
                  rowsBeforeIdentity &&
                  (key === RETENTION_IDENTITY_KEY || key === RETENTION_ROWS_KEY)
                }
                error={error && t(`tierLimits.fieldError.${error}`, { min, max })}
                onChangeText={(text) => change({ [key]: text })}
                style={styles.input}
              />
              <IconButton
                icon="refresh-outline"
                label={t(`${texts}.resetFieldLabel`, { title })}
                disabled={busy}
                onPress={() => change({ [key]: String(default_value) })}
              />
            </View>
          </EditorRow>
        );
      })}
      {rowsBeforeIdentity && (
        <Notice
          tone="danger"
          text={t(`${texts}.crossError`, {
            months,
            days: months * DAYS_PER_MONTH,
            identity: Number(values[RETENTION_IDENTITY_KEY]),
          })}
        />
      )}
      {lowerWarningText !== null && hasLoweredSetting(changed, settings) && (
        <Notice tone="warning" text={lowerWarningText ?? t(`${texts}.lowerWarning`)} />
      )}
      <Feedback {...editor} saved={saveSuccessText ?? t(`${texts}.saveSuccess`)} />
      <EditorActions
        editor={editor}
        canSave={valid && Object.keys(changed).length > 0}
        updatedAt={settings.reduce<string | null>(
          (latest, { updated_at: at }) => (at && (!latest || at > latest) ? at : latest),
          null,
        )}
        onFactory={() =>
          change(Object.fromEntries(settings.map((row) => [row.key, String(row.default_value)])))
        }
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.lg },
  field: { flexDirection: 'row', alignItems: 'flex-start', gap: spacing.xs },
  input: { flex: 1 },
});
