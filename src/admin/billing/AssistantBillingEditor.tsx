/*
 * Edits the quality of the assistant's answers for each paid plan and the question packs on sale.
 * The two parts save differently: a plan's quality is sent as soon as it is pressed, while a pack
 * is edited as a draft and sent with a button. One pack editor serves both stored packs and the
 * form for a new one, told apart by whether it is given a pack. Both parts choose the quality with
 * the same chips.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { questionPacksQuery } from '#/features/assistant/question-packs';
import { SCAN_QUALITIES, type ScanQuality } from '#/features/scanner/scan-kinds';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { NumberField } from '#/ui/NumberField';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Feedback, Moved, SwitchChip } from '../kit/editor-parts';
import { Section } from '../kit/Section';
import { useEditor } from '../kit/use-editor';
import {
  assistantTierQualitiesQuery,
  PAID_TIERS,
  type PaidTier,
  type QuestionPack,
  saveQuestionPack,
  setTierQuality,
} from './assistant-billing';
import { lastWins } from './last-wins';
import { LOWEST_SINGLE_PRICE, Row, typedCode } from './price-rows';

/** How good the assistant's answers are with each plan, and the questions that are sold by the pack. */
export function AssistantBillingEditor() {
  const { t } = useTranslation('admin');
  // The rows come from the fixed list of paid tiers, not from the answer, so a tier for which
  // nothing is stored is still shown, with GO as its quality.
  const qualities = useQuery(assistantTierQualitiesQuery);
  // Each stored pack gets an editor under its code. The last editor gets no pack but the codes in
  // use, so that it can refuse a duplicate before anything is sent.
  const packs = useQuery(questionPacksQuery());
  return (
    <>
      <Section title={t('pricing.assistantLevelsTitle')} hint={t('pricing.assistantLevelsHint')}>
        <Loaded query={qualities}>
          {(rows) =>
            PAID_TIERS.map((paid) => (
              <TierQuality
                key={`${paid.scope}:${paid.tier}`}
                paid={paid}
                stored={
                  rows.find(({ scope, tier }) => scope === paid.scope && tier === paid.tier)
                    ?.quality ?? 'GO'
                }
              />
            ))
          }
        </Loaded>
      </Section>
      <Section title={t('pricing.assistantPacksTitle')} hint={t('pricing.assistantPacksHint')}>
        <Loaded query={packs}>
          {(all) => (
            <>
              {all.map((pack) => (
                <PackEditor key={pack.code} pack={pack} />
              ))}
              <PackEditor taken={all.map(({ code }) => code)} />
            </>
          )}
        </Loaded>
      </Section>
    </>
  );
}

function QualityChips(props: {
  label: string;
  value: ScanQuality;
  disabled?: boolean;
  onChange: (quality: ScanQuality) => void;
  onAgain?: () => void;
}) {
  const { t } = useTranslation('scanner');
  // The quality names come from the scanner's texts, so that a level is called the same here as
  // there.
  const choices = SCAN_QUALITIES.map((key) => ({ key, label: t(`credits.quality.${key}.title`) }));
  return <ChoiceChips {...props} choices={choices} />;
}

/** Saved as it is pressed, and shown at once. */
function TierQuality({ paid, stored }: { paid: PaidTier; stored: ScanQuality }) {
  const { t } = useTranslation('admin');
  // Holds the choice while it is being sent; null means that the stored quality is shown.
  const [pressed, setPressed] = useState<ScanQuality | null>(null);
  const [outcome, setOutcome] = useState<{ failure?: unknown }>();
  // Made once and kept in state, because a new sender on each render would know nothing of the
  // requests already under way. It keeps the tier of the first render, which fits since the parent
  // keys each of these by scope and tier.
  const [send] = useState(() => lastWins((quality: ScanQuality) => setTierQuality(paid, quality)));
  const { tier } = paid;
  const value = pressed ?? stored;
  const save = async (quality: ScanQuality) => {
    setPressed(quality);
    setOutcome(undefined);
    // Without an outcome the pressed quality stays on show and no message appears. With one, the
    // display goes back to what is stored, so a failed save puts the former choice back beside its
    // error.
    const ended = await send(quality);
    if (!ended) return;
    setPressed(null);
    setOutcome(ended);
  };
  return (
    <Row>
      <Txt weight="semibold">
        {t(paid.scope === 'PAGE' ? 'pricing.assistantPageTier' : 'pricing.assistantProfileTier', {
          tier,
        })}
      </Txt>
      <QualityChips
        label={t('pricing.assistantLevelFor', { tier })}
        value={value}
        onChange={save}
        onAgain={() => save(value)}
      />
      {outcome && (
        <Feedback
          error={'failure' in outcome ? errorText(outcome.failure, t('pricing.saveError')) : null}
          isSaved={!('failure' in outcome)}
          saved={t('pricing.saveSuccess')}
        />
      )}
    </Row>
  );
}

/**
 * The numbers are kept as the text that was typed, so that an empty field can be told from a 0;
 * they are converted when saved.
 */
interface PackValues extends Record<string, string | boolean> {
  questions: string;
  price: string;
  quality: ScanQuality;
  active: boolean;
}

const NEW_PACK: PackValues = { questions: '', price: '', quality: 'GO', active: true };

/** A stored pack, or an empty form for a new one. */
function PackEditor({ pack, taken = [] }: { pack?: QuestionPack; taken?: readonly string[] }) {
  const { t } = useTranslation(['admin', 'common', 'scanner']);
  // Kept outside the editor's values, because the code names the pack and cannot be changed once
  // it is stored.
  const [newCode, setNewCode] = useState('');
  const code = pack?.code ?? newCode;
  const editor = useEditor<PackValues>(
    pack
      ? {
          questions: String(pack.questions),
          price: String(pack.price_amount),
          quality: pack.quality,
          active: pack.active,
        }
      : NEW_PACK,
    async (typed) => {
      const [amount, price_amount] = [Number(typed.questions), Number(typed.price)];
      // The numbers come after the spread and so replace the typed text, as "25" becomes 25. The
      // stored pack goes along as the state from which the edit began; for a new one it is
      // undefined.
      await saveQuestionPack({ ...typed, code, questions: amount, price_amount }, pack);
      // The rest clears the form for the next new pack, and keeps its quality and its switch as
      // they were. A failed save throws before this point, so what was typed is not lost.
      if (pack) return;
      setNewCode('');
      editor.change({ questions: '', price: '' });
    },
    t('pricing.saveError'),
  );
  const { change, busy } = editor;
  const { questions, price, quality, active } = editor.values;
  // An empty text converts to 0, which would count as too low; the first test keeps the error away
  // from a form that nobody has filled in yet.
  const isTooLow = price !== '' && Number(price) < LOWEST_SINGLE_PRICE;
  // A stored pack is given no list of codes, so it is not reported as a duplicate of itself.
  const isTaken = taken.includes(code);
  // The code needs 3 to 40 capitals, digits or underscores: PACK_10 passes, AB does not. Empty
  // questions convert to 0 and fail the lower limit, while an empty price needs its own test
  // because it is not marked as too low.
  const isValid =
    /^[A-Z0-9_]{3,40}$/.test(code) &&
    !isTaken &&
    Number(questions) >= 1 &&
    price !== '' &&
    !isTooLow;
  const stateText = (on: boolean) => t(on ? 'pricing.packActive' : 'pricing.packInactive');
  // Several packs stand below each other with equal field names, so the code is added to what a
  // screen reader says. The new form has no suffix.
  const suffix = pack ? ` · ${code}` : '';
  return (
    <Row>
      <View style={styles.head}>
        {pack ? (
          <Txt weight="semibold" style={styles.field}>
            {code}
          </Txt>
        ) : (
          <TextField
            label={t('pricing.codeLabel')}
            placeholder={t('pricing.assistantPackCodePlaceholder')}
            autoCapitalize="characters"
            autoCorrect={false}
            editable={!busy}
            value={newCode}
            error={isTaken ? t('common:error.duplicate') : null}
            onChangeText={(text) => {
              // The code is not one of the editor's values, so an empty change tells the editor
              // that something was typed.
              change({});
              setNewCode(typedCode(text));
            }}
            style={styles.field}
          />
        )}
        <SwitchChip
          text={stateText(active)}
          label={t('pricing.packActiveLabel', { code: code || '—' })}
          value={active}
          disabled={busy}
          onChange={(on) => change({ active: on })}
        />
      </View>
      <View style={styles.fields}>
        <NumberField
          label={t('pricing.assistantPackQuestions')}
          aria-label={`${t('pricing.assistantPackQuestions')}${suffix}`}
          maxDigits={4}
          editable={!busy}
          value={questions}
          onChangeText={(text) => change({ questions: text })}
          style={styles.field}
        />
        <NumberField
          label={t('pricing.priceLabel')}
          aria-label={`${t('pricing.priceLabel')}${suffix}`}
          maxDigits={7}
          editable={!busy}
          value={price}
          isInvalid={isTooLow}
          onChangeText={(text) => change({ price: text })}
          style={styles.field}
        />
      </View>
      <QualityChips
        label={`${t('pricing.assistantPackLevel')}${suffix}`}
        value={quality}
        disabled={busy}
        onChange={(level) => change({ quality: level })}
      />
      <ErrorTooltip message={isTooLow ? t('common:error.payPerUsePriceTooLow') : null} />
      {pack && (
        <>
          <Moved to={editor.moved('questions') && pack.questions} />
          <Moved to={editor.moved('price') && pack.price_amount} />
          <Moved
            to={editor.moved('quality') && t(`scanner:credits.quality.${pack.quality}.title`)}
          />
          <Moved to={editor.moved('active') && stateText(pack.active)} />
        </>
      )}
      <Button
        compact
        kind={pack ? 'secondary' : 'primary'}
        icon={pack ? 'save-outline' : 'add'}
        title={t(pack ? 'common:save' : 'pricing.assistantPackCreate')}
        busy={busy}
        disabled={!isValid || (!!pack && !editor.isChanged)}
        onPress={editor.save}
      />
      <Feedback {...editor} saved={t('pricing.saveSuccess')} />
    </Row>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.sm },
  fields: { flexDirection: 'row', gap: spacing.sm },
  field: { flex: 1 },
});
