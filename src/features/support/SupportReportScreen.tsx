/*
 * Collects a title, a description and a few photos, and sends them as a support ticket. The fields
 * live in local state; `send` checks the texts against the ticket schema, hands them with the
 * photos to `submitTicket`, then moves on to the new ticket's page. Photos come in through
 * `addPhoto`, whichever button starts it, and `send.busy` locks the fields and photos while a
 * ticket is on its way. One tooltip shows a failure to send or, if there is none, a failure to
 * pick.
 */
import { router, useLocalSearchParams, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { checked } from '#/core/checked';
import { useAccountId } from '#/core/session';
import type { PickedAsset } from '#/platform/image-types';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { Icon, type IconName } from '#/ui/Icon';
import { useLostPhoto } from '#/ui/media/lost-photo';
import { usePhotoPicker } from '#/ui/media/use-photo-picker';
import { goBackOr } from '#/ui/navigation';
import { RemovablePhoto } from '#/ui/RemovablePhoto';
import { RestingRows } from '#/ui/resting-rows';
import { Screen } from '#/ui/Screen';
import { Tap } from '#/ui/Tap';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { isSupportQuestion } from './questions';
import {
  LONGEST_DESCRIPTION,
  LONGEST_TITLE,
  SUPPORT_TICKET_MAX_PHOTOS,
  submitSupportTicketSchema,
  supportTopicKeySchema,
} from './ticket-schema';
import { submitTicket } from './tickets';

export function SupportReportScreen() {
  const { t } = useTranslation(['support', 'common']);
  const navigation = useNavigation();
  const accountId = useAccountId() ?? '';
  const params = useLocalSearchParams<{ topicKey?: string }>();
  // A route parameter can be missing or hold anything, and `safeParse` gives undefined data for a
  // bad one instead of throwing: `Delete` fails on its capital and the form opens without a topic.
  // A key that fits the pattern but isn't a known question is still sent; only the line naming the
  // question is left out.
  const topicKey = supportTopicKeySchema.safeParse(params.topicKey).data;
  const [title, setTitle] = useState('');
  const [description, setDescription] = useState('');
  // Keep the picked objects themselves and don't copy them: `submitTicket` remembers finished
  // uploads by object identity, so a copy would be uploaded again on a second try.
  const [photos, setPhotos] = useState<PickedAsset[]>([]);
  const picker = usePhotoPicker();

  // The check comes before `submitTicket`, which starts by uploading, so texts that are refused
  // cost no upload.
  const send = useAction(async () => {
    const ticket = checked(submitSupportTicketSchema, { title, description, topicKey });
    const id = await submitTicket(accountId, ticket, photos);
    // Sending takes time and the person may have left meanwhile; without this test the ticket
    // would replace whatever screen they are on by then. `replace` takes the form out of the
    // history, so going back from the ticket doesn't lead to it.
    if (navigation.isFocused()) {
      router.replace({ pathname: '/(app)/(support)/ticket/[id]', params: { id } });
    }
  });
  // Picking is asynchronous, so the new photos are added to the state as it is when they arrive,
  // not as it was at the press. The cut keeps the earlier ones: one photo held and two picked make
  // three, of which the first two stay.
  const addPhoto = async (from: 'camera' | 'gallery') => {
    const picked = await picker.pick({ from });
    setPhotos((before) => [...before, ...picked].slice(0, SUPPORT_TICKET_MAX_PHOTOS));
  };
  // Goes through `addPhoto` as well, so the limit on photos holds here too.
  useLostPhoto(() => addPhoto('camera'));

  return (
    <Screen title={t('report.title')} onBack={() => goBackOr('/(app)/(support)/support')}>
      {topicKey && isSupportQuestion(topicKey) && (
        <Txt size="sm" color="textSecondary" style={styles.topic}>
          {t('report.prefilledFrom', { topic: t(`faq.${topicKey}.question`) })}
        </Txt>
      )}
      <TextField
        label={t('report.titleLabel')}
        placeholder={t('report.titlePlaceholder')}
        maxLength={LONGEST_TITLE}
        editable={!send.busy}
        value={title}
        onChangeText={setTitle}
      />
      <TextField
        label={t('report.descriptionLabel')}
        placeholder={t('report.descriptionPlaceholder')}
        multiline
        numberOfLines={6}
        maxLength={LONGEST_DESCRIPTION}
        editable={!send.busy}
        value={description}
        onChangeText={setDescription}
      />
      <View style={styles.photos}>
        <FieldLabel>{t('report.photosLabel')}</FieldLabel>
        <Txt size="sm" color="textSecondary">
          {t('report.photosHint')}
        </Txt>
        <View style={styles.row}>
          <RestingRows rows={photos}>
            {photos.map((photo) => (
              <RemovablePhoto
                key={photo.uri}
                uri={photo.uri}
                size={PHOTO_SIZE}
                removeLabel={t('report.removePhotoAccessibilityLabel')}
                disabled={send.busy}
                onRemove={() => setPhotos((before) => before.filter((other) => other !== photo))}
              />
            ))}
          </RestingRows>
          {photos.length < SUPPORT_TICKET_MAX_PHOTOS &&
            (['camera', 'gallery'] as const).map((from) => (
              <AddButton
                key={from}
                icon={from === 'camera' ? 'camera-outline' : 'image-outline'}
                label={t('report.addPhoto')}
                disabled={picker.picking || send.busy}
                onPress={() => addPhoto(from)}
              />
            ))}
        </View>
      </View>
      <ErrorTooltip
        message={
          send.error ??
          (picker.errorKey && t(`common:imagePicker.${picker.errorKey}`, { count: 1 }))
        }
      />
      <Button
        title={t('report.submitButton')}
        disabled={!title.trim() || !description.trim() || picker.picking}
        busy={send.busy}
        onPress={() => send.run()}
      />
    </Screen>
  );
}

/**
 * A tile with only an icon, so `label` is what a screen reader has to announce.
 */
function AddButton({
  icon,
  label,
  disabled,
  onPress,
}: {
  icon: IconName;
  label: string;
  disabled: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  return (
    <Tap
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.add,
        { borderColor: colors.primaryTintBorder, backgroundColor: colors.primaryTint },
        disabled && styles.disabled,
      ]}
    >
      <Icon name={icon} size={iconSize.lg} color={colors.primary} />
    </Tap>
  );
}

/**
 * Shared by the thumbnails and the add tiles, so they line up in the wrapping row. It must stay
 * above `styles`, which reads it as soon as the module loads.
 */
const PHOTO_SIZE = 96;

const styles = StyleSheet.create({
  topic: { fontStyle: 'italic' },
  photos: { gap: spacing.xs },
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, marginTop: spacing.xs },
  add: {
    width: PHOTO_SIZE,
    height: PHOTO_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderStyle: 'dashed',
    borderRadius: radius.md,
  },
  disabled: { opacity: 0.45 },
});
