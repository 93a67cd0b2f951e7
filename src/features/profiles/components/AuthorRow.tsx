import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { authorRoute } from '#/core/author-route';
import { type AuthorInfo, type AuthorRef, authorId } from '#/core/authors';
import { ListRow } from '#/ui/ListRow';

/** A person or Page in a list, which opens their profile. */
export function AuthorRow({
  of,
  author,
  action,
}: {
  of: AuthorRef;
  /** None when they could not be read. */
  author?: AuthorInfo;
  /** A button beside the row. */
  action?: ReactNode;
}) {
  const { t } = useTranslation('pages');
  const name = author?.name ?? t('blockedAccounts.fallbackName');
  const route = authorRoute(of);
  return (
    <ListRow
      title={name}
      subtitle={`@${author?.handle ?? ''}`}
      avatar={{ name, uri: author?.avatarUrl, seed: authorId(of) }}
      onPress={route ? () => router.push(route) : undefined}
      action={action}
    />
  );
}
