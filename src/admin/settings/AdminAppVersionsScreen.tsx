/*
 * Shows a card for each platform on which staff set the oldest version that may run, the latest
 * one and, except on the web, the store address. Stored policies become a draft of plain texts,
 * edits change that draft, and each render checks it again for problems. The result of that check
 * marks fields, picks the notices and decides whether saving is possible. Saving turns the draft
 * back into a policy and sends it along with the one it was based on.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { currentAppVersion } from '#/platform/app-info';
import { platformName } from '#/platform/platform-name';
import type { VersionPolicy } from '#/shell/version-policy';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { EditorActions, EditorRow, Feedback } from '../kit/editor-parts';
import { useEditor } from '../kit/use-editor';
import { SettingsScreen } from './SettingsScreen';
import {
  saveAppVersionPolicy,
  type VersionPlatform,
  versionPoliciesQuery,
} from './version-policies';
import { checkPolicyDraft, draftOf } from './version-rules';

/** Which apps are too old to run, and which are asked to update. */
export function AdminAppVersionsScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const policies = useQuery(versionPoliciesQuery);
  return (
    <SettingsScreen
      activeKey="appVersions"
      title={t('screens:SCREEN-232.title')}
      subtitle={t('screens:SCREEN-232.description')}
    >
      <Txt size="sm" color="textSecondary">
        {t('appVersion.intro')}
      </Txt>
      <Loaded query={policies}>
        {(all) => all.map((entry) => <PlatformCard key={entry.platform} {...entry} />)}
      </Loaded>
    </SettingsScreen>
  );
}

/**
 * Keeps digits and dots and cuts the rest after 14 characters: "v2.4.1-beta" becomes "2.4.1". It
 * doesn't make the text a valid version, as "1..2" passes, so the draft check is still needed.
 */
const typedVersion = (text: string) => text.replace(/[^\d.]/g, '').slice(0, 14);

/**
 * Each card has its own editor, so a draft, a save or an error on one platform leaves the others
 * alone.
 */
function PlatformCard({
  platform: id,
  policy: stored,
}: {
  platform: VersionPlatform;
  policy: VersionPolicy;
}) {
  const { t } = useTranslation('admin');
  // The translated name is for headings and labels; `id` is what gets compared and saved.
  const platform = t(`appVersion.platforms.${id}`);
  // The check runs again on the values being saved, since its `policy` is what is sent. The stored
  // policy goes along as the state that the edit began from.
  const editor = useEditor(
    draftOf(stored),
    (values) => saveAppVersionPolicy(id, checkPolicyDraft(values, stored).policy, stored),
    t('appVersion.saveError'),
  );
  // Where `moved` reports a field as changed, its row is given the stored value to show beside the
  // new one.
  const { values, change, moved, busy } = editor;
  // Only the card of the platform this console runs on knows a running version; the others pass
  // null. On the web that is the web card.
  const running = id === platformName ? currentAppVersion() : null;
  // Worked out on each render, so marks and notices follow the typing. The running version is
  // passed here and not when saving, because it serves the lockout notice that names it.
  const { problems, isValid, isChanged, isRaised } = checkPolicyDraft(values, stored, running);
  // Shared by both version fields. They are locked during a save, so the draft can't change under
  // it.
  const version = { maxLength: 14, autoCorrect: false, editable: !busy } as const;

  return (
    <Card style={styles.card}>
      <Txt heading={2} size="lg" weight="bold">
        {platform}
      </Txt>
      <EditorRow
        title={t('appVersion.min.title')}
        description={t('appVersion.min.description')}
        moved={moved('min') && stored.minVersion}
      >
        <TextField
          {...version}
          hideLabel
          label={t('appVersion.min.label', { platform })}
          textAlign="right"
          autoCapitalize="none"
          value={values.min}
          isInvalid={problems.min || problems.order || problems.lockout}
          onChangeText={(text) => change({ min: typedVersion(text) })}
        />
      </EditorRow>
      <EditorRow
        title={t('appVersion.latest.title')}
        description={t('appVersion.latest.description')}
        moved={moved('latest') && stored.latestVersion}
      >
        <TextField
          {...version}
          hideLabel
          label={t('appVersion.latest.label', { platform })}
          textAlign="right"
          autoCapitalize="none"
          value={values.latest}
          isInvalid={problems.latest || problems.order}
          onChangeText={(text) => change({ latest: typedVersion(text) })}
        />
      </EditorRow>
      {id !== 'web' && (
        <EditorRow
          title={t('appVersion.url.title')}
          description={t('appVersion.url.description')}
          moved={moved('url') && (stored.storeUrl ?? '—')}
          isWide
        >
          <TextField
            hideLabel
            label={t('appVersion.url.label', { platform })}
            maxLength={300}
            inputMode="url"
            autoCapitalize="none"
            autoCorrect={false}
            editable={!busy}
            value={values.url}
            error={problems.url ? t('appVersion.urlError') : null}
            onChangeText={(text) => change({ url: text })}
          />
        </EditorRow>
      )}
      {(problems.min || problems.latest) && (
        <Notice tone="danger" text={t('appVersion.formatError')} />
      )}
      {problems.order && <Notice tone="danger" text={t('appVersion.orderError')} />}
      {problems.lockout && (
        <Notice tone="danger" text={t('appVersion.lockoutError', { version: running })} />
      )}
      {isRaised && (
        <Notice tone="warning" text={t('appVersion.raiseWarning', { version: values.min })} />
      )}
      <Feedback {...editor} saved={t('appVersion.saveSuccess')} />
      <EditorActions editor={editor} canSave={isValid && isChanged} />
    </Card>
  );
}

const styles = StyleSheet.create({ card: { gap: spacing.lg } });
