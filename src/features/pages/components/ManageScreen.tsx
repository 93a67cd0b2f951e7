import { useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { goBackOr } from '#/ui/navigation';
import { Screen, type ScreenProps } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { type PageMemberRole, usePageManageAccess } from '../manage-access';
import { PageManageGate } from './PageManageGate';

export const leaveToManage = (id: string) =>
  goBackOr({ pathname: '/(app)/page/[id]/manage', params: { id } });

/** Those who build the team and have the Page verified. */
export const MANAGERS: readonly PageMemberRole[] = ['OWNER', 'ADMIN'];

/** The frame of a screen that manages the Page of its address, for members who act as that Page. */
export function ManageScreen({
  roles,
  onBack = leaveToManage,
  titledForAll = false,
  children,
  ...frame
}: Omit<ScreenProps, 'children' | 'onBack'> & {
  /** Whom the screen is for; the whole team without it. */
  roles?: readonly PageMemberRole[];
  onBack?: (pageId: string) => void;
  /** Shows the title also to whom the screen is refused. */
  titledForAll?: boolean;
  children: (pageId: string, role: PageMemberRole) => ReactNode;
}) {
  const { t } = useTranslation('pages');
  const { id } = useLocalSearchParams<{ id: string }>();
  const access = usePageManageAccess(id);
  const bar = { title: frame.title, onBack: () => onBack(id) };
  return (
    <PageManageGate access={access} bar={titledForAll ? bar : undefined}>
      <Screen {...frame} {...bar}>
        {access.status === 'granted' &&
          (!roles || roles.includes(access.role) ? (
            children(id, access.role)
          ) : (
            <EmptyState icon="lock-closed-outline" title={t('manage.notPermitted')} />
          ))}
      </Screen>
    </PageManageGate>
  );
}
