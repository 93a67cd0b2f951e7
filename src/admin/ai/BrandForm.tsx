/*
 * Edits the official domains of one brand, either an existing entry or a new one whose key is
 * derived from the typed name. The key drives a query for the stored entry, which tells a new
 * brand's author that it already exists and is handed to the save. Typed domains are parsed twice:
 * on each render for the tags, and again on saving, where the first problem found stops it. Saving
 * and deleting both end in `onClose` with a message, and each blocks the other's button while it
 * runs.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import {
  brandKeyOf,
  MAX_ADMIN_BRAND_DOMAINS,
  parseAdminBrandDomains,
} from '#/features/scanner/reference/brands';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Notice } from '#/ui/Notice';
import { isNameLike } from '#/ui/name-rule';
import { Tag } from '#/ui/Tag';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { useSettled } from '#/ui/use-settled';
import { Moved } from '../kit/editor-parts';
import { useEditor } from '../kit/use-editor';
import {
  type BrandSite,
  brandSiteQuery,
  deleteBrandSite,
  domainsOf,
  saveBrandSite,
} from './brands';

export interface BrandDraft {
  /** The entry that is changed; none for a new one. */
  site?: BrandSite;
  /**
   * Starts the name field. With a `site` the field cannot be edited, and the heading shows this
   * label.
   */
  label: string;
  /**
   * Starts the domains field of a new entry; with a `site` it is ignored in favour of the stored
   * domains.
   */
  domains: string;
}

/**
 * One domain a line, to suit the multiline field; elsewhere in the form the same domains are
 * joined by commas.
 */
const textOf = (site: BrandSite) => domainsOf(site).join('\n');

/** Adds a brand's official sites, changes them, or forgets the brand. */
export function BrandForm({
  draft,
  onClose,
}: {
  draft: BrandDraft;
  /** With what to say of it, if something was done. */
  onClose: (done?: string) => void;
}) {
  const { t } = useTranslation(['admin', 'common']);
  const [label, setLabel] = useState(draft.label);
  // Deleting takes two presses: the first only sets this and changes the button's look and text,
  // the second runs the deletion. It stays set until the form is unmounted.
  const [isArmed, setArmed] = useState(false);
  // An existing entry keeps its stored key, whatever its label would give. For a new one the key
  // changes with each edit of the name, and may be missing while the name yields none.
  const key = draft.site?.brand_key ?? brandKeyOf(label);
  // Lags behind `key` while the name is being typed. Null switches the query off, so the empty
  // string below merely fills the argument.
  const asked = useSettled(key);
  const found = useQuery({
    ...brandSiteQuery(asked ?? ''),
    enabled: asked !== null,
    initialData: draft.site,
  }).data;
  // The query answers for `asked`, which may still be the previous name's key. If the name changes
  // from brand A to brand B, A's entry is dropped here until B's has been read, so that neither
  // the "existing" notice nor the save uses the wrong entry.
  const stored = (found?.brand_key === key && found) || null;

  const save = async (typed: { domains: string }) => {
    const { domains, invalid } = parseAdminBrandDomains(typed.domains);
    // An existing brand keeps its label, taken from the latest reading if there is one; only a new
    // brand's name comes from the field, trimmed.
    const name = draft.site ? (stored ?? draft.site).brand_label : label.trim();
    // The first problem wins, so the order decides what is said: with one unreadable domain and no
    // good one, the person is told of the unreadable domain, not that there is none. The last test
    // gives false when the number is within the limit, which counts as no problem.
    const problem = !name
      ? t('brandDirectory.form.brandRequired')
      : !isNameLike(name) || !brandKeyOf(name)
        ? t('common:error.brandDirectoryInvalidBrand')
        : invalid.length > 0
          ? t('brandDirectory.form.invalidDomains', { list: invalid.join(', ') })
          : domains.length === 0
            ? t('brandDirectory.form.noDomain')
            : domains.length > MAX_ADMIN_BRAND_DOMAINS && t('brandDirectory.form.tooMany');
    // Keeps the form open with its text, as neither the save nor `onClose` is reached. A save that
    // fails by itself has the same effect.
    if (problem) throw new FormError(problem);
    // Hands over the entry that was read for this key as well, or null if none was found.
    await saveBrandSite(name, domains, stored);
    onClose(t('brandDirectory.form.saved'));
  };
  // The starting text follows the stored entry only when one is being changed. For a new brand it
  // stays the draft's, even if the typed name turns out to exist already; the notice lists that
  // entry's domains instead.
  const editor = useEditor(
    { domains: draft.site ? textOf(stored ?? draft.site) : draft.domains },
    save,
  );
  // Parsed from the text as it stands, so the tags show what would be saved before the button is
  // pressed. The first domain gets the primary tone, so the order in which they are typed shows.
  const { domains } = parseAdminBrandDomains(editor.values.domains);
  const deleting = useAction(async () => {
    // The key is certain here: the delete button is drawn only for a draft with a site, and that
    // site's own key is used.
    await deleteBrandSite(key!);
    onClose(t('brandDirectory.form.deleted'));
  });
  const isHeld = editor.busy || deleting.busy;
  // Typing also clears a failed deletion's error, which shares one tooltip with the editor's and
  // would otherwise stay beside the new text.
  const type = (change: Partial<typeof editor.values>) => {
    deleting.reset();
    editor.change(change);
  };

  return (
    <CenteredContainer keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
      <Button
        compact
        kind="ghost"
        icon="chevron-back"
        title={t('brandDirectory.form.back')}
        onPress={() => onClose()}
      />
      <Card style={styles.card}>
        <Txt heading={2} size="lg" weight="bold">
          {draft.site
            ? t('brandDirectory.form.titleEdit', { brand: draft.label })
            : t('brandDirectory.form.titleNew')}
        </Txt>
        <Txt size="sm" color="textSecondary">
          {t('brandDirectory.form.hint')}
        </Txt>
        <TextField
          label={t('brandDirectory.form.brandLabel')}
          placeholder={t('brandDirectory.form.brandPlaceholder')}
          hint={key ? t('brandDirectory.form.keyHint', { key }) : undefined}
          maxLength={120}
          editable={!draft.site}
          value={label}
          onChangeText={(text) => {
            // The name is not among the editor's values, so an empty change tells the editor of
            // the typing without altering the domains.
            type({});
            setLabel(text);
          }}
        />
        {!draft.site && stored && (
          <Notice
            text={t('brandDirectory.form.existing', { list: domainsOf(stored).join(', ') })}
          />
        )}
        <TextField
          label={t('brandDirectory.form.domainsLabel')}
          placeholder={t('brandDirectory.form.domainsPlaceholder')}
          multiline
          maxLength={1000}
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
          value={editor.values.domains}
          onChangeText={(text) => type({ domains: text })}
        />
        <Moved to={editor.moved('domains') && stored !== null && domainsOf(stored).join(', ')} />
        {domains.length > 0 && (
          <View style={styles.domains}>
            {domains.map((domain, place) => (
              <Tag key={domain} text={domain} tone={place === 0 ? 'primary' : 'neutral'} />
            ))}
          </View>
        )}
        <ErrorTooltip message={editor.error ?? deleting.error} />
        <Button
          title={t(editor.busy ? 'brandDirectory.form.saving' : 'brandDirectory.form.save')}
          busy={editor.busy}
          disabled={isHeld}
          onPress={editor.save}
        />
        {draft.site && (
          <Button
            kind={isArmed ? 'danger' : 'quietDanger'}
            icon="trash-outline"
            title={t(isArmed ? 'brandDirectory.form.deleteConfirm' : 'brandDirectory.form.delete')}
            busy={deleting.busy}
            disabled={isHeld}
            onPress={() => (isArmed ? deleting.run() : setArmed(true))}
          />
        )}
      </Card>
    </CenteredContainer>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.md, paddingBottom: spacing.xl, gap: spacing.sm },
  card: { gap: spacing.md },
  domains: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
