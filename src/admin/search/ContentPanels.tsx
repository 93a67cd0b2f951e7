/*
 * Lets staff search posts, comments or products and turns a pressed row into a moderation case.
 * The three panels differ only in a type, which picks the texts and the search and is also what
 * the case is opened with.
 */
import { router, useNavigation } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { useAction } from '#/ui/use-action';
import { openCase } from '../moderation/cases';
import { AdminSearchList } from './AdminSearchList';
import { searchAdminComments, searchAdminPosts, searchAdminProducts } from './search';

/**
 * Translation group first, then the search. `as const` keeps the pairs as tuples, so taking them
 * apart gives each part its own type.
 */
const SEARCHES = {
  post: ['postsSearch', searchAdminPosts],
  comment: ['commentsSearch', searchAdminComments],
  product: ['productsSearch', searchAdminProducts],
} as const;

export const PostsSearchPanel = () => <ContentPanel type="post" />;
export const CommentsSearchPanel = () => <ContentPanel type="comment" />;
export const ProductsSearchPanel = () => <ContentPanel type="product" />;

/** Finds what nobody has reported yet, and opens the case about it. */
function ContentPanel({ type }: { type: keyof typeof SEARCHES }) {
  const { t } = useTranslation('admin');
  const [texts, search] = SEARCHES[type];
  const navigation = useNavigation();
  const open = useAction(
    async (target: string) => {
      // Opening takes a request. If the screen has lost focus by then, the case exists but nobody
      // is pulled away to it.
      const id = await openCase(type, target);
      if (navigation.isFocused()) {
        router.push({ pathname: '/(admin)/moderation/case/[id]', params: { id } });
      }
    },
    { toast: true },
  );
  return (
    <AdminSearchList
      placeholder={t(`${texts}.placeholder`)}
      emptyText={t(`${texts}.empty`)}
      search={search}
      onSelect={({ id }) => void open.run(id)}
    />
  );
}
