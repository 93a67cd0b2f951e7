import { useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { type ActiveActor, useActiveActor } from '#/core/actor';
import { isId } from '#/core/ids';
import { Button } from '#/ui/Button';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { CopyButton } from '#/ui/CopyButton';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import { Loaded } from '#/ui/Loaded';
import { Notice } from '#/ui/Notice';
import { goBackOr, useBackToFeed } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { ScreenHeader } from '#/ui/ScreenHeader';
import { PostSkeleton, SkeletonArea } from '#/ui/Skeleton';
import { EmptyState } from '#/ui/states';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { usePostSheets } from '../use-post-sheets';
import { Discussion } from './components/Discussion';
import { recountPost, usePost } from './use-post';

const goBack = () => goBackOr('/(app)/(feed)');

export function PostDetailScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const actor = useActiveActor();
  if (!isId(id)) return <MissingPost />;
  return actor && <PostDetail key={id} postId={id} actor={actor} />;
}

function PostDetail({ postId, actor }: { postId: string; actor: ActiveActor }) {
  const colors = useColors();
  const { t } = useTranslation('interactions');
  const navigation = useNavigation();
  const backToFeed = useBackToFeed();
  const query = usePost(postId, actor);
  const { handlers, sheets } = usePostSheets(actor, {
    onDeleted: () => {
      if (navigation.isFocused()) backToFeed();
    },
  });
  const [typed, setTyped] = useState('');
  const post = query.data;
  return (
    <>
      {post === null ? (
        <MissingPost unsentComment={typed.trim()} />
      ) : (
        <KeyboardAvoidingScreen style={{ backgroundColor: colors.background }}>
          <ScreenHeader
            title={t('postDetail.title')}
            onBack={goBack}
            trailing={
              post && (
                <IconButton
                  icon="ellipsis-vertical"
                  label={t('postDetail.menuLabel')}
                  onPress={(event) => handlers.openMenu(post, event)}
                />
              )
            }
          />
          <Loaded
            query={query}
            loading={
              <CenteredContainer contentContainerStyle={{ padding: spacing.md }}>
                <SkeletonArea>
                  <PostSkeleton />
                </SkeletonArea>
              </CenteredContainer>
            }
          >
            {(shown) =>
              shown && (
                <Discussion
                  post={shown}
                  actor={actor}
                  handlers={handlers}
                  typed={typed}
                  setTyped={setTyped}
                  onNews={() => void recountPost(postId, actor)}
                />
              )
            }
          </Loaded>
        </KeyboardAvoidingScreen>
      )}
      {sheets}
    </>
  );
}

function MissingPost({ unsentComment }: { unsentComment?: string }) {
  const { t } = useTranslation(['interactions', 'common']);
  return (
    <Screen title={t('postDetail.title')} onBack={goBack}>
      <EmptyState icon="document-text-outline" title={t('postDetail.notFound')}>
        <Button kind="secondary" title={t('common:back')} onPress={goBack} />
      </EmptyState>
      {unsentComment ? (
        <Notice title={t('postDetail.unsentComment')} text={unsentComment}>
          <CopyButton
            compact
            text={unsentComment}
            title={t('postDetail.copyComment')}
            copiedTitle={t('postDetail.copiedComment')}
          />
        </Notice>
      ) : null}
    </Screen>
  );
}
