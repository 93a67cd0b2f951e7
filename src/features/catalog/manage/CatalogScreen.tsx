import type { ReactNode } from 'react';
import { pageRoute } from '#/core/author-route';
import { isLimitReached } from '#/features/pages/limit-state';
import type { CatalogQuota } from '#/features/pages/quota';
import { IconButton } from '#/ui/IconButton';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';

/** The frame of a list that the team of a Page keeps, and adds to while the plan has room. */
export function CatalogScreen({
  pageId,
  title,
  limit,
  addLabel,
  onAdd,
  children,
}: {
  pageId: string;
  title: string;
  /** None until it is known. */
  limit?: CatalogQuota['products' | 'ranges'];
  addLabel: string;
  onAdd: () => void;
  children: ReactNode;
}) {
  const isFull = limit !== undefined && isLimitReached(limit);
  return (
    <Screen
      title={title}
      onBack={() => goBackOr(pageRoute(pageId))}
      scrollable={false}
      trailing={
        <IconButton
          icon="add"
          color={isFull ? 'textSecondary' : 'primary'}
          label={addLabel}
          disabled={isFull}
          onPress={onAdd}
        />
      }
    >
      {children}
    </Screen>
  );
}
