import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { stripDisallowedNameChars } from '#/ui/name-rule';
import { TextField } from '#/ui/TextField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/useAction';
import { openPagePlans } from '../plans';
import {
  cleanCode,
  FOLLOW_CODE_LABEL_MAX_LENGTH,
  FOLLOW_CODE_LENGTH,
  isLabelValid,
} from './code-rules';
import { createFollowCode, type FollowCodeStats } from './follow-codes';

/** Makes another code, as far as the plan allows. */
export function CreateCodeCard({ pageId, stats }: { pageId: string; stats: FollowCodeStats }) {
  const colors = useColors();
  const isFull = stats.usedSlots >= stats.limit;
  return (
    <View style={[styles.card, { backgroundColor: colors.surface }]}>
      {isFull ? (
        <Full pageId={pageId} stats={stats} />
      ) : (
        <CodeForm pageId={pageId} mayChoose={['BUSINESS', 'BRAND'].includes(stats.tier)} />
      )}
    </View>
  );
}

function Full({ pageId, stats: { tier, limit } }: { pageId: string; stats: FollowCodeStats }) {
  const { t } = useTranslation('pages');
  const isHighest = tier === 'BRAND';
  return (
    <>
      <Button disabled title={t('followCode.createButton')} />
      <Txt size="sm" color="textSecondary">
        {t(isHighest ? 'followCode.createLimitReachedMax' : 'followCode.createLimitReached', {
          count: limit,
        })}
      </Txt>
      {!isHighest && (
        <Button
          kind="secondary"
          title={t('catalogQuota.seePlansButton')}
          onPress={() => openPagePlans(pageId, 'follow_code_limit')}
        />
      )}
    </>
  );
}

function CodeForm({ pageId, mayChoose }: { pageId: string; mayChoose: boolean }) {
  const { t } = useTranslation(['pages', 'common']);
  const [label, setLabel] = useState('');
  const [isChosen, setChosen] = useState(false);
  const [code, setCode] = useState('');
  const [isLabelRefused, setLabelRefused] = useState(false);
  const create = useAction(
    async () => {
      await createFollowCode(pageId, label, isChosen ? code : null);
      setLabel('');
      setCode('');
    },
    { describe: (error) => errorText(error, t('followCode.createError')) },
  );
  const submit = () => {
    setLabelRefused(!isLabelValid(label));
    if (isLabelValid(label)) void create.run();
  };
  return (
    <>
      <TextField
        hideLabel
        label={t('followCode.labelPlaceholder')}
        placeholder={t('followCode.labelPlaceholder')}
        hint={t('followCode.labelHint')}
        maxLength={FOLLOW_CODE_LABEL_MAX_LENGTH}
        value={label}
        onChangeText={(text) => setLabel(stripDisallowedNameChars(text))}
        error={isLabelRefused ? t('common:error.followCodeLabelInvalid') : null}
      />
      {mayChoose && (
        <ToggleRow title={t('followCode.customToggle')} value={isChosen} onChange={setChosen} />
      )}
      {isChosen && (
        <TextField
          hideLabel
          label={t('followCode.customPlaceholder')}
          placeholder={t('followCode.customPlaceholder')}
          hint={t('followCode.customHint')}
          autoCapitalize="characters"
          autoCorrect={false}
          value={code}
          onChangeText={(text) => setCode(cleanCode(text))}
        />
      )}
      <ErrorTooltip message={create.error} />
      <Button
        title={t('followCode.createButton')}
        busy={create.busy}
        disabled={isChosen && code.length < FOLLOW_CODE_LENGTH}
        onPress={submit}
      />
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: spacing.sm, padding: spacing.md, borderRadius: radius.lg },
});
