import { useAccountId } from '#/core/session';

/** Who has a plan and owns what is bought: the Page, or the account itself. */
export interface Subject {
  accountId: string;
  pageId: string | null;
}

export type SubjectParams = { for?: string; pageId?: string };

/** The Page that an address names, if it names one. */
export const pageOf = (params: SubjectParams): string | null =>
  (params.for === 'page' && params.pageId) || null;

/** The same subject in the address of another billing screen. */
export const subjectParams = ({ pageId }: Pick<Subject, 'pageId'>) =>
  pageId ? { for: 'page', pageId } : { for: 'profile' };

/** Null while nobody is signed in. */
export function useSubject(pageId: string | null): Subject | null {
  const accountId = useAccountId();
  return accountId ? { accountId, pageId } : null;
}
