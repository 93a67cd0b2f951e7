/*
 * Shows the prompt of one agent from two queries: the version in force, and the paged history of
 * all versions. New text is written in `NewVersion`, whose draft starts from the version in force
 * and is saved as a further version. Activating or deleting an old version takes two presses: the
 * first stores a question in `asking`, and the second runs the action through `useAction`. While a
 * card's question is open, it takes the place of that card's buttons.
 */
import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { ASSISTANT_FIXED_RULES } from '#/features/assistant/fixed-rules';
import { skinAnalysisFixedRules } from '#/features/skin/fixed-rules';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { ExpandableText } from '#/ui/ExpandableText';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { PagedList } from '#/ui/PagedList';
import { RelativeTime } from '#/ui/RelativeTime';
import { EmptyState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing, webContentMaxWidth } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { Pill, SectionHeader } from '../kit/dashboard-kit';
import { Feedback } from '../kit/editor-parts';
import { useSaving } from '../kit/use-saving';
import {
  activatePromptVersion,
  activePromptQuery,
  createPromptVersion,
  deletePromptVersion,
  type PromptAgentCode,
  type PromptVersion,
  promptHistoryQuery,
} from './prompts';

/**
 * One threshold for the version in force, the fixed rules and the history cards, so long texts
 * fold alike everywhere.
 */
const PREVIEW_LENGTH = 280;

/**
 * These words are also the beginnings of translation keys, such as `deleteButton`,
 * `deleteConfirmHint` and `deleteError`. A new step needs its own set of texts.
 */
type Step = 'activate' | 'delete';

/** One agent's prompt: what is in force, a new version to write, and all those before. */
export function PromptVersions({ agent }: { agent: PromptAgentCode }) {
  const { t } = useTranslation('admin', { keyPrefix: 'aiPrompts' });
  const active = useQuery(activePromptQuery(agent));
  const history = useInfiniteQuery(promptHistoryQuery(agent));
  // Empty until the first page arrives. The count shown above the history is the length of this
  // list, so it covers the loaded pages and not the whole history.
  const rows = history.data?.pages.flat() ?? [];
  // Holds one question for the whole list, so asking about a second version closes the question on
  // the first.
  const [asking, setAsking] = useState<{ id: string; step: Step }>();
  const { run, busy, error, reset } = useAction(
    async (version: PromptVersion, step: Step) => {
      // Both functions take the whole version, so the step alone decides which of them is called.
      await (step === 'activate' ? activatePromptVersion : deletePromptVersion)(version);
    },
    { describe: (problem) => errorText(problem, t(`${asking?.step ?? 'activate'}Error`)) },
  );
  return (
    <View style={styles.column}>
      <PagedList
        query={history}
        items={rows}
        keyOf={({ id }) => id}
        header={
          <View style={styles.header}>
            <SectionHeader title={t('activeSectionTitle')} />
            <Loaded query={active}>
              {(version) =>
                version ? (
                  <ActiveVersion version={version} />
                ) : (
                  <Notice text={t('noActiveVersion')} />
                )
              }
            </Loaded>
            <SectionHeader isApart title={t('newVersionSectionTitle')} />
            <NewVersion agent={agent} active={active.data} />
            <FixedRules agent={agent} />
            <SectionHeader isApart title={t('historySectionTitle')} />
            {history.data && (
              <Txt size="sm" color="textSecondary">
                {t('loadedCount', { count: rows.length })}
              </Txt>
            )}
            <ErrorTooltip message={error} />
          </View>
        }
        empty={<EmptyState icon="document-text-outline" title={t('empty')} />}
        renderItem={(version) => (
          <VersionCard version={version} isActive={version.id === active.data?.id}>
            {asking?.id === version.id ? (
              <View style={styles.question}>
                <Txt size="sm">{t(`${asking.step}ConfirmHint`)}</Txt>
                <View style={styles.buttons}>
                  <Button
                    compact
                    kind="secondary"
                    title={t(`${asking.step}Cancel`)}
                    disabled={busy}
                    onPress={() => setAsking(undefined)}
                  />
                  <Button
                    compact
                    kind={asking.step === 'delete' ? 'danger' : 'primary'}
                    title={t(`${asking.step}Confirm`)}
                    busy={busy}
                    onPress={async () => {
                      // The question stays open while this runs, so its confirm button can show
                      // that it is busy and cancelling is blocked. The error text is also chosen
                      // by `asking.step`, which is why the question must not be cleared first.
                      await run(version, asking.step);
                      setAsking(undefined);
                    }}
                  />
                </View>
              </View>
            ) : (
              <View style={styles.buttons}>
                {(['activate', 'delete'] as const).map((step) => (
                  <Button
                    key={step}
                    compact
                    kind={step === 'delete' ? 'quietDanger' : 'secondary'}
                    icon={step === 'delete' ? 'trash-outline' : 'play-outline'}
                    title={t(`${step}Button`)}
                    disabled={busy}
                    onPress={() => {
                      // Clears what an earlier attempt left behind, so that an old error does not
                      // stand beside a new question.
                      reset();
                      setAsking({ id: version.id, step });
                    }}
                  />
                ))}
              </View>
            )}
          </VersionCard>
        )}
      />
    </View>
  );
}

function ActiveVersion({ version }: { version: PromptVersion }) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'aiPrompts' });
  // `activated_at` can be null, and only a present date is passed to the formatter.
  const date = version.activated_at && formatDateTime(version.activated_at, i18n.language);
  return (
    <Card style={styles.card}>
      <View style={styles.title}>
        <Pill tone="success" icon="checkmark-circle" label={t('activeLabel')} />
        <Txt weight="semibold">{t('versionLabel', { version: version.version })}</Txt>
      </View>
      <Txt size="sm" color="textSecondary">
        {t('activatedOn', { date })}
      </Txt>
      <ExpandableText text={version.content} collapseThreshold={PREVIEW_LENGTH} />
    </Card>
  );
}

/** Begins with the version in force, until something is typed. */
function NewVersion({
  agent,
  active,
}: {
  agent: PromptAgentCode;
  active: PromptVersion | null | undefined;
}) {
  // Two values decide what the field shows: the draft, and the version in force. Without a draft
  // the field shows the version in force, or stays empty if there is none.
  const { t } = useTranslation('admin', { keyPrefix: 'aiPrompts' });
  // `over` is the version in force when this was typed, or saved: a saved text makes room for the next one.
  const [draft, setDraft] = useState<{ text: string; savedOver?: string }>();
  // True once a saved draft has been overtaken by another version in force. If the text was saved
  // while 'a' was in force and 'b' is then activated, 'a' differs from 'b' and the field shows the
  // content of 'b'. A draft that is typed but not saved has no `savedOver`, so a change of version
  // never discards it. The empty string stands for no version in force, on both sides of the
  // comparison.
  const isReplaced = draft?.savedOver !== undefined && draft.savedOver !== (active?.id ?? '');
  const text = draft && !isReplaced ? draft.text : (active?.content ?? '');
  const saving = useSaving(async () => {
    // Sends what the field shows, which is the content of the version in force if nothing was
    // typed.
    await createPromptVersion(agent, text);
    // The field can be edited while the request runs, so the draft is compared with the text that
    // was sent. If they differ, the newer typing is kept and stays marked as unsaved. If nothing
    // was typed, the sent text becomes the draft, so that it too is recorded as saved.
    setDraft((now) =>
      now === undefined || now.text === text ? { text, savedOver: active?.id ?? '' } : now,
    );
  }, t('newVersionError'));
  return (
    <Card style={styles.card}>
      <TextField
        hideLabel
        multiline
        numberOfLines={8}
        label={t('newVersionSectionTitle')}
        placeholder={t('newVersionPlaceholder')}
        hint={t('newVersionHint')}
        value={text}
        onChangeText={(typed) => {
          // A message about the previous save no longer fits the text once it changes.
          saving.reset();
          // Leaving out `savedOver` marks the text as unsaved again. This also hides the success
          // message, which needs both a finished save and a draft with `savedOver`.
          setDraft({ text: typed });
        }}
      />
      <Feedback
        {...saving}
        isSaved={saving.isSaved && draft?.savedOver !== undefined}
        saved={t('newVersionSuccess')}
      />
      <Button
        compact
        icon="save-outline"
        title={t('newVersionButton')}
        busy={saving.busy}
        onPress={() => saving.run()}
      />
    </Card>
  );
}

/** What the app adds to every request, whatever the prompt says. */
function FixedRules({ agent }: { agent: PromptAgentCode }) {
  const { t } = useTranslation('admin', { keyPrefix: 'aiPrompts' });
  // For this agent the whole section is left out, heading included.
  if (agent === 'AGENT-013') return null;
  // Picks both the hint and the rules. Any agent other than these two codes is shown the
  // assistant's rules, so an agent with rules of its own needs another case here.
  const isSkin = agent === 'AGENT-014';
  return (
    <>
      <SectionHeader isApart title={t('fixedRulesTitle')} />
      <Card style={styles.card}>
        <Notice text={t(isSkin ? 'fixedRulesHintSkin' : 'fixedRulesHint')} />
        <ExpandableText
          text={isSkin ? skinAnalysisFixedRules(null) : ASSISTANT_FIXED_RULES}
          collapseThreshold={PREVIEW_LENGTH}
        />
      </Card>
    </>
  );
}

/**
 * The caller passes the buttons or the open question as children for every version. They are
 * dropped here for the one in force, so it can be neither activated again nor deleted from its
 * card.
 */
function VersionCard({
  version,
  isActive,
  children,
}: {
  version: PromptVersion;
  isActive: boolean;
  /** What can be done with it, unless it is in force. */
  children: React.ReactNode;
}) {
  const { t, i18n } = useTranslation('admin', { keyPrefix: 'aiPrompts' });
  return (
    <Card style={[styles.card, styles.row]}>
      <View style={styles.title}>
        {isActive && <Pill tone="success" icon="checkmark-circle" label={t('activeLabel')} />}
        <Txt weight="semibold">{t('versionLabel', { version: version.version })}</Txt>
      </View>
      <Txt size="sm" color="textSecondary">
        {t('createdOn', { date: formatDateTime(version.created_at, i18n.language) })}
      </Txt>
      {version.activated_at ? (
        <RelativeTime iso={version.activated_at} />
      ) : (
        <Txt size="sm" color="textSecondary">
          {t('neverActivated')}
        </Txt>
      )}
      <ExpandableText text={version.content} collapseThreshold={PREVIEW_LENGTH} />
      {!isActive && children}
    </Card>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1, width: '100%', maxWidth: webContentMaxWidth, alignSelf: 'center' },
  header: { gap: spacing.sm, paddingVertical: spacing.md },
  card: { gap: spacing.sm },
  row: { marginBottom: spacing.sm },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  question: { gap: spacing.sm },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
