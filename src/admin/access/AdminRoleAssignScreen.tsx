/*
 * Gives a role to an account in steps of one screen, where state alone decides which is shown: no
 * account yet gives the search, a chosen one gives the list of roles, and a finished assignment
 * gives the confirmation. Confirming calls assignRole with the account's id and the role's code.
 * The steps sit in a DetailScreen each, with the same permission.
 */
import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RadioRow } from '#/ui/RadioRow';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { DetailScreen } from '../kit/WithRight';
import { AdminSearchList } from '../search/AdminSearchList';
import { type AdminSearchRow, searchAdminAccounts } from '../search/search';
import { assignRole, rolesQuery } from './admin-roles';

const backToList = () => goBackOr('/(admin)/roles');

/** Gives somebody a role in the console: first who, then which. */
export function AdminRoleAssignScreen() {
  const { t } = useTranslation('admin');
  const [account, setAccount] = useState<AdminSearchRow>();
  const [role, setRole] = useState<string>();
  const [isDone, setDone] = useState(false);
  const roles = useQuery(rolesQuery);
  // The button is disabled without a role, and the check here narrows both values for the
  // compiler. isDone is set only after assignRole has come back: when it throws, the screen stays
  // on the roles with both choices kept, and the error is shown above the button.
  const { run, busy, error, reset } = useAction(async () => {
    if (!account || !role) return;
    await assignRole(account.id, role);
    setDone(true);
  });

  if (isDone) {
    return (
      <DetailScreen
        permission="PERM-299"
        title={t('rolesAssign.selectAccountTitle')}
        onBack={backToList}
      >
        <View role="status" style={styles.done}>
          <Txt center weight="semibold" color="success">
            {t('rolesAssign.done')}
          </Txt>
          <Button
            title={t('rolesAssign.backToList')}
            onPress={() => router.dismissTo('/(admin)/roles')}
          />
        </View>
      </DetailScreen>
    );
  }
  if (!account) {
    return (
      <DetailScreen
        permission="PERM-299"
        title={t('rolesAssign.selectAccountTitle')}
        onBack={backToList}
        scrollable={false}
      >
        <AdminSearchList
          placeholder={t('accountsSearch.placeholder')}
          emptyText={t('accountsSearch.empty')}
          search={searchAdminAccounts}
          onSelect={setAccount}
        />
      </DetailScreen>
    );
  }
  return (
    <DetailScreen
      permission="PERM-299"
      title={t('rolesAssign.selectRoleTitle', { account: account.title })}
      onBack={() => {
        // Back leads to the search, not out of the screen. While the request runs it does nothing,
        // or the confirmation could appear in the middle of a new search.
        if (!busy) setAccount(undefined);
      }}
    >
      <Loaded query={roles}>
        {(all) => (
          <View role="radiogroup">
            {all.map(({ code, name }) => (
              <RadioRow
                key={code}
                title={name}
                checked={role === code}
                onPress={() => {
                  // The choice stays as it was sent until the answer is there.
                  if (busy) return;
                  setRole(code);
                  reset();
                }}
              />
            ))}
          </View>
        )}
      </Loaded>
      <ErrorTooltip message={error} />
      <Button title={t('rolesAssign.confirm')} disabled={!role} busy={busy} onPress={() => run()} />
    </DetailScreen>
  );
}

const styles = StyleSheet.create({
  done: { gap: spacing.lg, paddingVertical: spacing.xl },
});
