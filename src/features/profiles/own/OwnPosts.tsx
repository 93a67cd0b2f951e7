/*
 * Lists the person's own posts and deletes one after a confirmation. A row's delete button stores
 * the post's id, the sheet is open while an id is stored, and confirming runs the deletion with
 * that id. Without isEditable the rows get no delete handler, so the sheet cannot be opened.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { queryClient } from '#/core/query';
import { removePost } from '#/features/posts/post-changes';
import { deletePost } from '#/features/posts/posts';
import { ConfirmDeleteSheet } from '#/ui/ConfirmDeleteSheet';
import { Loaded } from '#/ui/Loaded';
import { useAction } from '#/ui/use-action';
import { PostsSection } from '../components/PostsSection';
import { profileCountsQuery } from '../profile';
import { OwnPostRow } from './OwnPostRow';
import { ownPostsQuery } from './own-posts';

export function OwnPosts({ accountId, isEditable }: { accountId: string; isEditable: boolean }) {
  const { t } = useTranslation('pages');
  const query = useQuery({ ...ownPostsQuery(accountId), subscribed: useIsFocused() });
  const [asked, setAsked] = useState<string | null>(null);
  const remove = useAction(async (postId: string) => {
    // Has to come first: if it throws, the post stays in the list and the sheet stays open to show
    // the error.
    await deletePost(postId);
    removePost(postId);
    // Another post may have been asked about meanwhile. If 'p1' has just been deleted and 'p2' is
    // open, 'p2' stays open.
    setAsked((open) => (open === postId ? null : open));
    // Not awaited, so the action ends without waiting for the new counts.
    void queryClient.invalidateQueries(profileCountsQuery(accountId));
  });
  const ask = (postId: string) => {
    // Clears the error of an earlier attempt, which the sheet would otherwise show for this post.
    remove.reset();
    setAsked(postId);
  };
  return (
    <>
      <Loaded query={query}>
        {(posts) => (
          <PostsSection
            posts={posts}
            label={t('myProfile.postsSectionTitle')}
            emptyText={t('myProfile.emptyPosts')}
            renderRow={(post) => (
              <OwnPostRow
                key={post.id}
                post={post}
                onDelete={isEditable ? () => ask(post.id) : undefined}
              />
            )}
          />
        )}
      </Loaded>
      <ConfirmDeleteSheet
        visible={asked !== null}
        message={t('myProfile.deletePostConfirm')}
        loading={remove.busy}
        error={remove.error}
        onCancel={() => setAsked(null)}
        onConfirm={() => asked && remove.run(asked)}
      />
    </>
  );
}
