/*
 * Wraps the search panels in the console's shell, once as separate screens and once as a hub with
 * tabs. The separate content screens hand the moderation permission to the shell, whereas the hub
 * hands over none and leaves out the tabs that need it.
 */
import { type ComponentType, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { SectionTabs } from '#/ui/SectionTabs';
import { type Permission, useMayStaff } from '../roles';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { CommentsSearchPanel, PostsSearchPanel, ProductsSearchPanel } from './ContentPanels';
import { AccountsSearchPanel, PagesSearchPanel } from './SearchPanels';

/** A pressed content opens a case. */
const OPENS_CASES = 'PERM-MODERATION';

export const AdminAccountsSearchScreen = () => (
  <SearchScreen screen="SCREEN-186">
    <AccountsSearchPanel />
  </SearchScreen>
);

export const AdminPagesSearchScreen = () => (
  <SearchScreen screen="SCREEN-188">
    <PagesSearchPanel />
  </SearchScreen>
);

export const AdminPostsSearchScreen = () => (
  <SearchScreen screen="SCREEN-202" permission={OPENS_CASES}>
    <PostsSearchPanel />
  </SearchScreen>
);

export const AdminCommentsSearchScreen = () => (
  <SearchScreen screen="SCREEN-203" permission={OPENS_CASES}>
    <CommentsSearchPanel />
  </SearchScreen>
);

export const AdminProductsSearchScreen = () => (
  <SearchScreen screen="SCREEN-204" permission={OPENS_CASES}>
    <ProductsSearchPanel />
  </SearchScreen>
);

/** What the hub finds, in the order of its tabs. */
const PANELS = {
  accounts: AccountsSearchPanel,
  pages: PagesSearchPanel,
  posts: PostsSearchPanel,
  comments: CommentsSearchPanel,
  products: ProductsSearchPanel,
} satisfies Record<string, ComponentType>;
/**
 * Follows the keys of `PANELS`, so a panel added there becomes a tab. It then also needs a label
 * under `adminSearchHub.tabs`.
 */
type Tab = keyof typeof PANELS;

export function AdminSearchHubScreen() {
  const { t } = useTranslation('admin');
  // Starts on a tab that is listed with or without the moderation permission.
  const [tab, setTab] = useState<Tab>('accounts');
  // The panels are different components, so changing tabs mounts a new one and the text typed in
  // the old one is gone.
  const Panel = PANELS[tab];
  const mayOpenCases = useMayStaff(OPENS_CASES);
  // String keys keep the order they are written in, which makes `PANELS` the order of the tabs.
  // Without the permission just accounts and Pages remain.
  const tabs = (Object.keys(PANELS) as Tab[])
    .filter((key) => mayOpenCases || key === 'accounts' || key === 'pages')
    .map((key) => ({ key, label: t(`adminSearchHub.tabs.${key}`) }));
  return (
    <SearchScreen screen="SCREEN-211">
      <SectionTabs tabs={tabs} activeKey={tab} onChange={setTab} />
      <Panel />
    </SearchScreen>
  );
}

function SearchScreen({
  screen,
  permission,
  children,
}: {
  /**
   * Left out by the accounts, Pages and hub screens; the shell then receives undefined.
   */
  permission?: Permission;
  /**
   * Also the translation group of the title and description, so a new screen needs both texts.
   */
  screen: 'SCREEN-186' | 'SCREEN-188' | 'SCREEN-202' | 'SCREEN-203' | 'SCREEN-204' | 'SCREEN-211';
  children: React.ReactNode;
}) {
  const { t } = useTranslation('screens');
  return (
    <AdminSidebarShell
      activeKey="search"
      permission={permission}
      title={t(`${screen}.title`)}
      subtitle={t(`${screen}.description`)}
    >
      {children}
    </AdminSidebarShell>
  );
}
