/*
 * Shows what the automatic check said about one picture, the picture itself, and a way to the
 * content it belongs to. The scan is loaded by its id, and an unknown id ends in a text instead of
 * an error. Where the button leads is decided by `open`, from the type of the scan's target.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill } from '../kit/dashboard-kit';
import { CasePictures } from './CasePictures';
import { showContent } from './ContentCard';
import { scanQuery } from './cases';

/**
 * `as const` keeps the tones as literal types, which `Pill` can check, rather than plain strings.
 */
const SIGNAL_TONES = {
  NORMAL: 'neutral',
  ACCEPTABLE: 'neutral',
  SENSITIVE: 'warning',
  VIOLATION: 'danger',
} as const;

/** A picture that was hidden automatically, with how sure that was. */
export function ScanCard({ id }: { id: string }) {
  const { t } = useTranslation('admin');
  const query = useQuery(scanQuery(id));
  // The confidence is a fraction, shown as a whole percentage: 0.874 becomes 87. Below the picture
  // there is one of three things: a note for a conversation, which gets no button, a button if
  // both type and id of the target are known, or a text that the content was not found. The `!` in
  // `onPress` is needed because TypeScript does not carry the check on a property into a callback.
  return (
    <Card>
      <Loaded
        query={query}
        loading={<LoadingState label={t('moderationCase.imageScanContext.loading')} />}
      >
        {(scan) =>
          scan ? (
            <>
              <View style={styles.pills}>
                <Pill
                  label={t(`imageModerationAgent.signal${scan.signal}`)}
                  tone={SIGNAL_TONES[scan.signal]}
                />
                <Pill
                  label={t('moderationCase.imageScanContext.confidence', {
                    percent: Math.round(scan.confidence * 100),
                  })}
                />
                {scan.already_restored && (
                  <Pill
                    tone="success"
                    label={t('moderationCase.imageScanContext.alreadyRestored')}
                  />
                )}
              </View>
              <CasePictures urls={[scan.url]} />
              {scan.target_type === 'conversation' ? (
                <Txt size="sm" color="textSecondary">
                  {t('moderationCase.imageScanContext.privateMessage')}
                </Txt>
              ) : scan.target_type && scan.target_id ? (
                <Button
                  compact
                  kind="secondary"
                  title={t('moderationCase.imageScanContext.viewContentButton')}
                  onPress={() => open(scan.target_type!, scan.target_id!)}
                />
              ) : (
                <Txt size="sm" color="textSecondary">
                  {t('moderationCase.imageScanContext.contentNotFound')}
                </Txt>
              )}
            </>
          ) : (
            <Txt color="textSecondary">{t('moderationCase.imageScanContext.notFound')}</Txt>
          )
        }
      </Loaded>
    </Card>
  );
}

/**
 * Whatever is not a post, a product or an account is opened as a Page, so a further target type
 * needs a branch of its own. Conversations do not get here, as the card answers them with a text.
 */
function open(type: string, id: string) {
  if (type === 'post' || type === 'product') showContent({ type, id });
  else if (type === 'account') {
    router.push({ pathname: '/(admin)/accounts/[id]', params: { id } });
  } else router.push({ pathname: '/(admin)/pages/[id]', params: { id } });
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
});
