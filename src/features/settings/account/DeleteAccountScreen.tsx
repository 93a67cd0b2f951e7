import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { View } from 'react-native';
import { errorText } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { CancelButton } from '#/ui/FormButtons';
import { Loaded } from '#/ui/Loaded';
import { BulletItem } from '#/ui/list-items';
import { LoadingState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { SettingsScreen } from '../SettingsScreen';
import { wantsNewProof } from './AfterStepUp';
import { deletionQuery, requestDeletion } from './deletion';
import { IdentityStepUp } from './IdentityStepUp';
import { PendingDeletion } from './PendingDeletion';

export function DeleteAccountScreen() {
  const { t } = useTranslation('pages');
  return (
    <SettingsScreen title={t('deleteAccount.title')}>
      {(accountId) => <Deletion accountId={accountId} />}
    </SettingsScreen>
  );
}

function Deletion({ accountId }: { accountId: string }) {
  const query = useQuery(deletionQuery(accountId));
  return (
    <Loaded query={query}>
      {({ requestedAt, handle, pages }) =>
        requestedAt ? (
          <PendingDeletion requestedAt={requestedAt} />
        ) : (
          <Request handle={handle} pages={pages} />
        )
      }
    </Loaded>
  );
}

function Request({ handle, pages }: { handle: string; pages: { id: string; name: string }[] }) {
  const { t } = useTranslation('pages');
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <Card>
        <Txt>{t('deleteAccount.warningIntro')}</Txt>
        <Txt>{t('deleteAccount.warningPhone')}</Txt>
        <Txt>{t('deleteAccount.warningHandles')}</Txt>
        {pages.length > 0 && (
          <View>
            <Txt weight="semibold">{t('deleteAccount.warningPagesLabel')}</Txt>
            {pages.map(({ id, name }) => (
              <BulletItem key={id}>
                <Txt>{name}</Txt>
              </BulletItem>
            ))}
          </View>
        )}
      </Card>
      {isAsking ? (
        <Confirmation handle={handle} onCancel={() => setAsking(false)} />
      ) : (
        <Button
          kind="quietDanger"
          title={t('deleteAccount.requestButton')}
          onPress={() => setAsking(true)}
        />
      )}
    </>
  );
}

/** The handle has to be typed, and then the account proved: the request follows by itself. */
function Confirmation({ handle, onCancel }: { handle: string; onCancel: () => void }) {
  const { t } = useTranslation('pages');
  const [typed, setTyped] = useState('');
  const request = useAction(requestDeletion, {
    describe: (error) => {
      const isKnown = wantsNewProof(error) || /ERR-ADMIN-075|ERR-RATE-001/.test(String(error));
      return isKnown ? errorText(error) : t('deleteAccount.requestError');
    },
  });
  return (
    <>
      <Txt heading={2} size="lg" weight="semibold">
        {t('deleteAccount.confirmTitle')}
      </Txt>
      <TextField
        autoFocus
        label={t('deleteAccount.confirmPrompt', { handle })}
        placeholder={handle}
        autoCapitalize="none"
        autoCorrect={false}
        maxLength={100}
        value={typed}
        onChangeText={setTyped}
      />
      {typed.trim() === handle &&
        (request.busy ? (
          <LoadingState />
        ) : (
          <IdentityStepUp kind="deletion" onProved={() => request.run()} />
        ))}
      <ErrorTooltip message={request.error} />
      <CancelButton disabled={request.busy} onPress={onCancel} />
    </>
  );
}
