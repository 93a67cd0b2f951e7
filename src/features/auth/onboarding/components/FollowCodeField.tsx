/*
 * Lets a newcomer enter a code, resolves it to a Page and hands that Page to the parent. The typed
 * text lives here, while the resolved Page belongs to the parent and comes back as a prop. That
 * prop decides what is shown: the input while it is null, otherwise a row naming the Page with a
 * way to remove it. Checking goes through useAction, which supplies the busy state and the error
 * text.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { FormError } from '#/core/errors';
import { Avatar } from '#/ui/Avatar';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { followCodeSchema } from '../../profile-rules';
import { type FollowedPage, resolveFollowCode } from '../onboarding';

/** A Page's code, which is checked before the Page is followed. */
export function FollowCodeField({
  page,
  onChange,
}: {
  /**
   * Null until a code has been resolved, and again after removal.
   */
  page: FollowedPage | null;
  onChange: (page: FollowedPage | null) => void;
}) {
  const { t } = useTranslation('auth', { keyPrefix: 'onboardingProfile' });
  const [code, setCode] = useState('');
  const apply = useAction(async () => {
    // The keyboard can submit an empty field although the button is hidden then; as the code is
    // optional, that is no error.
    if (!code) return;
    // A code that breaks the schema is not sent to the server. It ends in the same message as a
    // well-formed code that stands for no Page.
    const found = followCodeSchema.safeParse(code).success ? await resolveFollowCode(code) : null;
    if (!found) throw new FormError(t('followCodeInvalid'));
    onChange(found);
  });

  // The text is cleared as well, since it survives while the Page is shown and would otherwise
  // reappear in the input.
  function remove() {
    setCode('');
    onChange(null);
  }

  return (
    <View style={styles.field}>
      <Txt size="sm" weight="semibold">
        {`${t('followCodeLabel')}  `}
        <Txt size="sm" weight="bold" color="textSecondary">
          {t('followCodeNotRequired')}
        </Txt>
      </Txt>
      {page ? (
        <FollowedPageRow page={page} onRemove={remove} />
      ) : (
        <View style={styles.row}>
          <TextField
            hideLabel
            label={t('followCodeLabel')}
            placeholder={t('followCodePlaceholder')}
            autoCapitalize="characters"
            autoCorrect={false}
            editable={!apply.busy}
            value={code}
            onChangeText={(text) => {
              // A message about the former code must not stay beside a text that has changed.
              apply.reset();
              // Upper-casing comes first, because the filter would drop small letters. Cutting
              // comes last, so separators do not use up the six places: 'ab-12 cd9' becomes
              // 'AB12CD9' and then 'AB12CD'.
              setCode(
                text
                  .toUpperCase()
                  .replace(/[^A-Z0-9]/g, '')
                  .slice(0, 6),
              );
            }}
            onSubmitEditing={apply.run}
            style={styles.code}
          />
          {code !== '' && (
            <Button
              compact
              kind="secondary"
              title={t('followCodeApplyButton')}
              busy={apply.busy}
              onPress={apply.run}
              style={styles.apply}
            />
          )}
        </View>
      )}
      <ErrorTooltip message={apply.error} />
    </View>
  );
}

function FollowedPageRow({ page, onRemove }: { page: FollowedPage; onRemove: () => void }) {
  // A Page without a display name is shown by its code, which resolveFollowCode adds to the
  // result.
  const name = page.display_name ?? page.code;
  const colors = useColors();
  const { t } = useTranslation('auth', { keyPrefix: 'onboardingProfile' });
  return (
    <View style={[styles.page, { borderColor: colors.success }]}>
      <Avatar uri={page.avatar_url} name={name} seed={page.page_id} size={24} />
      <Icon name="checkmark-circle" size={iconSize.md} color={colors.success} />
      <Txt size="sm" numberOfLines={1} style={styles.name}>
        {t('followCodeApplied', { pageName: name })}
      </Txt>
      <Tap aria-label={t('followCodeRemoveLabel')} onPress={onRemove} style={styles.remove}>
        <Txt size="sm" weight="semibold" color="danger">
          {t('followCodeRemoveLabel')}
        </Txt>
      </Tap>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  row: { flexDirection: 'row', gap: spacing.sm },
  code: { flex: 1 },
  apply: { minHeight: 48 },
  page: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: 12,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  name: { flex: 1 },
  remove: { minHeight: minTouchTarget, justifyContent: 'center', paddingHorizontal: 12 },
});
