import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { AppealEntry } from './AppealEntry';
import { removalQuery } from './decisions';

const LABELS = {
  comment: 'removal.contentLabelComment',
  product: 'removal.contentLabelProduct',
  post: 'removal.contentLabelPost',
  review: 'removal.contentLabelReview',
  page: 'removal.contentLabelPage',
} as const;

export function ModerationRemovalScreen() {
  const { t } = useTranslation('moderation');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(removalQuery(id));
  return (
    <Screen title={t('removal.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(removal) => {
          if (!removal) return <EmptyState icon="trash-outline" title={t('removal.notFound')} />;
          const { content, rationale, created_at, restored_at } = removal;
          const label = LABELS[(content?.content_type ?? 'post') as keyof typeof LABELS];
          return (
            <>
              <Card>
                <Txt size="sm" weight="semibold" color="textSecondary">
                  {t(label)}
                </Txt>
                <Txt numberOfLines={4} style={content?.body_preview && styles.quote}>
                  {content?.body_preview ? `“${content.body_preview}”` : t('removal.noPreview')}
                </Txt>
                {content?.content_created_at && (
                  <When what={t('removal.publishedOn')} iso={content.content_created_at} />
                )}
              </Card>
              <Card>
                {rationale && (
                  <>
                    <Txt size="sm" weight="semibold" color="textSecondary">
                      {t('removal.reasonLabel')}
                    </Txt>
                    <Txt>{rationale}</Txt>
                  </>
                )}
                <When what={t('removal.removedOn')} iso={created_at} />
              </Card>
              {restored_at && <Notice tone="success" text={t('removal.restored')} />}
              <AppealEntry decisionId={removal.id} />
            </>
          );
        }}
      </Loaded>
    </Screen>
  );
}

function When({ what, iso }: { what: string; iso: string }) {
  return (
    <View style={styles.when}>
      <Txt size="xs" color="textSecondary">
        {what}
      </Txt>
      <RelativeTime iso={iso} />
    </View>
  );
}

const styles = StyleSheet.create({
  quote: { fontStyle: 'italic' },
  when: { flexDirection: 'row', gap: spacing.xs },
});
