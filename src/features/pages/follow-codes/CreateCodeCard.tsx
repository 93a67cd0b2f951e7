/*
 * Offers a form for a new code or, once the slots are used up, a disabled button and the way to
 * the plans. The choice is derived from the stats on each render: createFollowCode invalidates
 * their query after each attempt, so taking the last slot replaces the form with no signal passed
 * between the two. The typed texts are local state of the form.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { stripDisallowedNameChars } from '#/ui/name-rule';
import { TextField } from '#/ui/TextField';
import { ToggleRow } from '#/ui/ToggleRow';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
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
  // With a limit of 3, two used slots still show the form and a third hides it. The comparison
  // also holds for a Page with more slots in use than its limit, such as 5 of 3.
  const isFull = stats.usedSlots >= stats.limit;
  return (
    <Card>
      {isFull ? <Full pageId={pageId} stats={stats} /> : <CodeForm pageId={pageId} stats={stats} />}
    </Card>
  );
}

function Full({ pageId, stats: { tier, limit } }: { pageId: string; stats: FollowCodeStats }) {
  const { t } = useTranslation('pages');
  // For this tier there is no plan button, and the text is a different one.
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

function CodeForm({ pageId, stats }: { pageId: string; stats: FollowCodeStats }) {
  // Without the toggle isChosen keeps its initial false, and null is sent in place of a code.
  const mayChoose = ['BUSINESS', 'BRAND'].includes(stats.tier);
  const { t } = useTranslation(['pages', 'common']);
  const [label, setLabel] = useState('');
  const [isChosen, setChosen] = useState(false);
  const [code, setCode] = useState('');
  const [isLabelRefused, setLabelRefused] = useState(false);
  const create = useAction(
    async () => {
      // A code typed before the toggle was switched off stays in state but is not sent. This
      // resolves only once the codes on screen have been read again, which leaves time to type on.
      // If it throws, the lines below are skipped and the texts remain for another try.
      await createFollowCode(pageId, label, isChosen ? code : null);
      // What was typed meanwhile is for the next one.
      setLabel((now) => (now === label ? '' : now));
      // Here `code` is the value that was sent and `now` the current one: "ABCDEF" still unchanged
      // is cleared, while "ABCDEG" typed since then is kept.
      setCode((now) => (now === code ? '' : now));
    },
    { describe: (error) => errorText(error, t('followCode.createError')), about: stats.usedSlots },
  );
  // An invalid label stops here, before any request. Typing does not check it again, so the
  // message stays until the next press.
  const submit = () => {
    setLabelRefused(!isLabelValid(label));
    if (isLabelValid(label)) void create.run();
  };
  // The length is taken after cleaning: "my-shop" leaves the five characters MYSHP, so the button
  // stays disabled.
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
