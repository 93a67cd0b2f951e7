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
import { isNameLike } from '#/ui/name-rule';
import { Tag } from '#/ui/Tag';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { deleteBrandSite, saveBrandSite } from './brands';

export interface BrandDraft {
  /** Of an entry that exists. */
  key?: string;
  label: string;
  domains: string;
}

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
  const [typed, setTyped] = useState(draft.domains);
  const [isArmed, setArmed] = useState(false);
  const { domains, invalid } = parseAdminBrandDomains(typed);
  const key = draft.key ?? brandKeyOf(label);

  const saving = useAction(async () => {
    const name = label.trim();
    const problem = !name
      ? t('brandDirectory.form.brandRequired')
      : !isNameLike(name) || !brandKeyOf(name)
        ? t('common:error.brandDirectoryInvalidBrand')
        : invalid.length > 0
          ? t('brandDirectory.form.invalidDomains', { list: invalid.join(', ') })
          : domains.length === 0
            ? t('brandDirectory.form.noDomain')
            : domains.length > MAX_ADMIN_BRAND_DOMAINS && t('brandDirectory.form.tooMany');
    if (problem) throw new FormError(problem);
    await saveBrandSite(name, domains);
    onClose(t('brandDirectory.form.saved'));
  });
  const deleting = useAction(async () => {
    await deleteBrandSite(draft.key!);
    onClose(t('brandDirectory.form.deleted'));
  });
  const isHeld = saving.busy || deleting.busy;
  const touch = () => {
    saving.reset();
    deleting.reset();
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
          {draft.key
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
          editable={!draft.key}
          value={label}
          onChangeText={(text) => {
            touch();
            setLabel(text);
          }}
        />
        <TextField
          label={t('brandDirectory.form.domainsLabel')}
          placeholder={t('brandDirectory.form.domainsPlaceholder')}
          multiline
          maxLength={1000}
          keyboardType="url"
          autoCapitalize="none"
          autoCorrect={false}
          value={typed}
          onChangeText={(text) => {
            touch();
            setTyped(text);
          }}
        />
        {domains.length > 0 && (
          <View style={styles.domains}>
            {domains.map((domain, place) => (
              <Tag key={domain} text={domain} tone={place === 0 ? 'primary' : 'neutral'} />
            ))}
          </View>
        )}
        <ErrorTooltip message={saving.error ?? deleting.error} />
        <Button
          title={t(saving.busy ? 'brandDirectory.form.saving' : 'brandDirectory.form.save')}
          busy={saving.busy}
          disabled={isHeld}
          onPress={() => saving.run()}
        />
        {draft.key && (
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
