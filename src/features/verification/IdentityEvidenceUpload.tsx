/*
 * Lets a Page add photos as evidence to an open verification request and then submit them. The
 * number already sent comes from `evidenceCountQuery` and governs the whole step: at
 * `EVIDENCE_MAX_COUNT` no more can be added, and at zero nothing can be submitted. Adding and
 * submitting are separate actions that disable each other's button, so neither can be started from
 * here while the other runs.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { BulletItem } from '#/ui/list-items';
import { usePhotoPicker } from '#/ui/media/use-photo-picker';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { EVIDENCE_MAX_COUNT } from './levels';
import { addEvidence, evidenceCountQuery, submitEvidence } from './verification';

/**
 * Endings of translation keys: `activity` reads `identityVerification.evidence.example_activity`.
 * A new entry needs a text of that form.
 */
const EXAMPLES = ['activity', 'place', 'document'] as const;

/** Up to three photos that prove a Page's business, sent one by one and then handed to the staff. */
export function IdentityEvidenceUpload({
  requestId,
  actor,
}: {
  requestId: string;
  actor: ActiveActor & { kind: 'PAGE' };
}) {
  const { t } = useTranslation(['pages', 'common']);
  const query = useQuery(evidenceCountQuery(requestId));
  const picker = usePhotoPicker();
  // One photo per press. When the picker returns an empty list, `photo` is undefined and nothing
  // is sent. `base64: true` is needed because `addEvidence` is given the image data itself, not
  // the file's address.
  const add = useAction(async () => {
    const [photo] = await picker.pick({ quality: 0.8, base64: true });
    if (photo) await addEvidence(requestId, photo.base64 ?? '');
  });
  const submit = useAction(() => submitEvidence(actor));
  // Used for the hint about having no photos yet: during the first upload the count can still be
  // 0, and the hint would contradict what is going on.
  const busy = add.busy || submit.busy;

  // Two picker errors have texts of their own, and the rest share the general one. The result
  // comes first in the tooltip, ahead of the errors of adding and submitting, so while it is set
  // those two stay hidden.
  const pickerProblem = () => {
    if (!picker.errorKey) return null;
    if (picker.errorKey === 'galleryPermissionDenied') {
      return t('identityVerification.evidence.permissionDenied');
    }
    if (picker.errorKey === 'unsupportedFormat')
      return t('common:error.verificationEvidenceFormat');
    return t('common:imagePicker.failed');
  };

  return (
    <Loaded query={query}>
      {(count) => {
        // `>=` rather than `===`, so a count above the limit closes the button too. The visible
        // title then changes to the `full` text, while the accessibility label keeps naming the
        // action.
        const isFull = count >= EVIDENCE_MAX_COUNT;
        return (
          <View style={styles.step}>
            <Txt size="sm">{t('identityVerification.evidence.intro')}</Txt>
            <Txt size="sm" weight="semibold">
              {t('identityVerification.evidence.examplesTitle')}
            </Txt>
            {EXAMPLES.map((example) => (
              <BulletItem key={example}>
                <Txt size="sm">{t(`identityVerification.evidence.example_${example}`)}</Txt>
              </BulletItem>
            ))}
            <Count count={count} />
            <Button
              kind="secondary"
              title={t(`identityVerification.evidence.${isFull ? 'full' : 'addButton'}`)}
              aria-label={t('identityVerification.evidence.addButton')}
              disabled={isFull || submit.busy}
              busy={add.busy}
              onPress={() => add.run()}
            />
            <ErrorTooltip message={pickerProblem() ?? add.error ?? submit.error} />
            <Button
              title={t('identityVerification.evidence.submitButton')}
              disabled={count === 0 || add.busy}
              busy={submit.busy}
              onPress={() => submit.run()}
            />
            {count === 0 && !busy && (
              <Txt size="xs" color="textSecondary" center>
                {t('identityVerification.evidence.emptyHint')}
              </Txt>
            )}
            <Txt size="xs" color="textSecondary">
              {t('identityVerification.evidence.privacyNote')}
            </Txt>
          </View>
        );
      }}
    </Loaded>
  );
}

/**
 * The tick appears from the first photo on, the same threshold that enables the submit button; it
 * doesn't mean that the limit is reached.
 */
function Count({ count }: { count: number }) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <View style={styles.count}>
      <Icon
        name={count > 0 ? 'checkmark-circle' : 'ellipse-outline'}
        size={iconSize.md}
        color={count > 0 ? colors.success : colors.textSecondary}
      />
      <Txt size="sm" weight="semibold">
        {t('identityVerification.evidence.count', { count })}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  step: { gap: 12, marginTop: spacing.sm },
  count: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
