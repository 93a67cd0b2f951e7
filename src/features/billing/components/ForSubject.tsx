import type { ReactNode } from 'react';
import { PageManageGate } from '#/features/pages/components/PageManageGate';
import { usePageManageAccess } from '#/features/pages/manage-access';
import { type Subject, useSubject } from '../subject';

/** A screen about the plan or a purchase of a Page, for members who act as it, or of the person. */
export function ForSubject({
  pageId,
  children,
}: {
  pageId: string | null;
  children: (subject: Subject) => ReactNode;
}) {
  const subject = useSubject(pageId);
  const access = usePageManageAccess(pageId ?? undefined);
  if (!subject) return null;
  const screen = children(subject);
  return pageId ? <PageManageGate access={access}>{screen}</PageManageGate> : screen;
}
