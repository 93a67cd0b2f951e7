/*
 * Lets the signed-in person edit their profile, in three steps: the screen waits for an account
 * id, Editing reads the profile, and EditForm keeps what is typed in its own state. Photos go
 * through useProfilePhoto beside the text. Saving brings the two together, with the changed
 * columns as one argument and the references of new photos as another.
 */
import { useQuery } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { changesSince } from '#/core/changes-since';
import { useAccountId } from '#/core/session';
import { CountrySelect } from '#/features/auth/components/CountrySelect';
import { SUPPORTED_COUNTRIES } from '#/features/auth/countries';
import { stripDisallowedCityChars } from '#/features/auth/profile-rules';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadedForm } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { TextField } from '#/ui/TextField';
import { useAction } from '#/ui/use-action';
import { type Profile, profileQuery, saveProfile } from '../profile';
import { AvatarField, CoverField } from './PhotoFields';
import { columnsOf, formOf } from './profile-form';
import { useProfilePhoto } from './use-profile-photo';

const goBack = () => goBackOr('/(app)/(me)/settings');

export function EditProfileScreen() {
  const { t } = useTranslation('pages');
  const accountId = useAccountId();
  return (
    <Screen title={t('profileEdit.title')} onBack={goBack}>
      {accountId && <Editing accountId={accountId} />}
    </Screen>
  );
}

/**
 * A read can succeed without finding a profile, and then no form is shown. EditForm can therefore
 * count on a profile from its first render, which its starting state needs.
 */
function Editing({ accountId }: { accountId: string }) {
  const query = useQuery(profileQuery(accountId));
  return (
    <LoadedForm query={query}>{(profile) => profile && <EditForm profile={profile} />}</LoadedForm>
  );
}

function EditForm({ profile }: { profile: Profile }) {
  const { t } = useTranslation('pages');
  const { account_id: accountId } = profile;
  // As the profile was when the form opened: later reloads must not undo what is typed.
  const [form, setForm] = useState(() => formOf(profile));
  // The initializer runs once, so its inner function keeps the form of the first render. Later
  // calls are measured against what the form opened with, not against the last keystroke or a
  // reloaded profile.
  const [changes] = useState(() => changesSince(() => columnsOf(form)));
  // Merges into the newest state and not into the form of this render, so two changes in quick
  // succession both survive.
  const change = (part: Partial<typeof form>) => setForm((typed) => ({ ...typed, ...part }));
  const cover = useProfilePhoto(accountId, 'cover');
  const avatar = useProfilePhoto(accountId, 'avatar');
  const navigation = useNavigation();
  // The arguments are worked out before the call, so a rule that columnsOf finds broken throws
  // before saveProfile starts. A photo without a reference is left out altogether: with only a new
  // avatar, the last argument holds avatar_url and says nothing about the cover.
  const save = useAction(async () => {
    await saveProfile(accountId, changes(columnsOf(form)), {
      ...(avatar.reference && { avatar_url: avatar.reference }),
      ...(cover.reference && { cover_url: cover.reference }),
    });
    // The person may have left while the save was running. Going back without this check would
    // then close whichever screen they had moved on to.
    if (navigation.isFocused()) goBack();
  });
  // A stored country that isn't among the supported ones matches no option, so it is shown as the
  // placeholder and stays in the form until another is chosen. Saving waits for both uploads,
  // since a photo that is still on its way has no reference to store.
  return (
    <>
      <CoverField label={t('profileEdit.coverLabel')} stored={profile.cover_url} photo={cover} />
      <AvatarField
        label={t('profileEdit.avatarLabel')}
        stored={profile.avatar_url}
        photo={avatar}
        person={{ name: form.name, id: accountId }}
      />
      <TextField
        label={t('profileEdit.displayNameLabel')}
        placeholder={t('profileEdit.displayNameLabel')}
        maxLength={50}
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <TextField
        multiline
        counter
        label={t('profileEdit.bioLabel')}
        placeholder={t('profileEdit.bioPlaceholder')}
        maxLength={255}
        value={form.bio}
        onChangeText={(bio) => change({ bio })}
      />
      <TextField
        label={t('profileEdit.cityLabel')}
        placeholder={t('profileEdit.cityLabel')}
        maxLength={100}
        value={form.city}
        onChangeText={(text) => change({ city: stripDisallowedCityChars(text) })}
      />
      <CountrySelect
        label={t('profileEdit.countryLabel')}
        placeholder={form.country ?? t('profileEdit.countryPlaceholder')}
        value={SUPPORTED_COUNTRIES.find(({ name }) => name === form.country) ?? null}
        onChange={({ name }) => change({ country: name })}
      />
      <ErrorTooltip message={save.error} />
      <Button
        title={t(save.busy ? 'profileEdit.saving' : 'profileEdit.saveButton')}
        busy={save.busy}
        disabled={avatar.uploading || cover.uploading}
        onPress={() => save.run()}
      />
    </>
  );
}
