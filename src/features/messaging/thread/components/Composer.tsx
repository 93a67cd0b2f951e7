import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { keepFocus } from '#/platform/keep-focus';
import { CachedImage } from '#/ui/CachedImage';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { GrowingInput } from '#/ui/GrowingInput';
import { IconButton } from '#/ui/IconButton';
import { type CompressedImage, resizeToNearestPreset } from '#/ui/media/image-compression';
import { type ImagePickerErrorKey, usePhotoPicker } from '#/ui/media/use-photo-picker';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { minTouchTarget, radius, spacing } from '#/ui/tokens';
import { centeredTouchTarget } from '#/ui/touch';
import { MESSAGE_BODY_MAX_LENGTH } from '../../send';
import { isOwnMessage, type Message } from '../messages';
import { send } from '../outbox';

/** Where messages are written. They are handed to the outbox, which shows and sends them. */
export function Composer({
  conversationId,
  me,
  otherName,
  replyTo,
  onCancelReply,
  onSent,
}: {
  conversationId: string;
  me: ActiveActor;
  otherName: string;
  replyTo: Message | null;
  onCancelReply: () => void;
  onSent: () => void;
}) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { t } = useTranslation('messaging');
  const [text, setText] = useState('');
  const [photo, setPhoto] = useState<CompressedImage | null>(null);
  const picker = usePhotoPicker();
  const body = text.trim();
  const isReady = body !== '' || photo !== null;

  const choosePhoto = async () => {
    const picked = await picker.pick();
    const [prepared] = await picker.prepare(picked, (asset) =>
      resizeToNearestPreset(asset.uri, asset.width, asset.height),
    );
    if (prepared) setPhoto(prepared);
  };
  const submit = () => {
    if (!isReady) return;
    send({
      conversationId,
      sender: me,
      body,
      photo: photo ?? undefined,
      replyToId: replyTo?.id,
    });
    setText('');
    setPhoto(null);
    onSent();
  };

  const photoError = (key: ImagePickerErrorKey) => {
    if (key === 'galleryPermissionDenied') return t('thread.imagePermissionDenied');
    if (key === 'failed') return t('thread.imageUploadError');
    return t(`common:imagePicker.${key}`, { count: picker.errorCount });
  };

  const { errorKey } = picker;
  return (
    <View
      style={[
        styles.composer,
        { borderTopColor: colors.border, paddingBottom: insets.bottom + spacing.sm },
      ]}
    >
      <ErrorTooltip message={errorKey && photoError(errorKey)} />
      {replyTo && (
        <View style={[styles.banner, { backgroundColor: colors.primaryTint }]}>
          <Txt size="sm" numberOfLines={1} style={styles.fill}>
            {t('thread.replyingToPrefix', {
              name: isOwnMessage(me, replyTo) ? t('common:you') : otherName,
            })}
            {`: ${replyTo.body ?? t('thread.replyingToImage')}`}
          </Txt>
          <IconButton
            icon="close"
            label={t('thread.cancelReplyLabel')}
            color="textSecondary"
            onPress={onCancelReply}
          />
        </View>
      )}
      {photo && (
        <View style={[styles.banner, { backgroundColor: colors.surface }]}>
          <CachedImage source={{ uri: photo.uri }} style={styles.thumbnail} />
          <Txt size="sm" style={styles.fill}>
            {t('thread.pendingPhoto')}
          </Txt>
          <IconButton
            icon="close"
            label={t('thread.removeAttachment')}
            color="textSecondary"
            onPress={() => setPhoto(null)}
          />
        </View>
      )}
      <View style={styles.row}>
        {picker.picking ? (
          <View style={centeredTouchTarget}>
            <ActivityIndicator aria-label={t('common:loading')} color={colors.primary} />
          </View>
        ) : (
          <IconButton
            icon="image-outline"
            label={t('thread.attachImage')}
            color="primary"
            onPress={choosePhoto}
          />
        )}
        <GrowingInput
          aria-label={t('thread.inputAccessibilityLabel')}
          placeholder={t('thread.inputPlaceholder')}
          maxLength={MESSAGE_BODY_MAX_LENGTH}
          value={text}
          onChangeText={setText}
        />
        <IconButton
          {...keepFocus}
          icon="send"
          label={t('thread.sendButton')}
          color={isReady ? 'primary' : 'textSecondary'}
          disabled={!isReady}
          onPress={submit}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  composer: {
    gap: spacing.sm,
    paddingHorizontal: spacing.sm,
    paddingTop: spacing.sm,
    borderTopWidth: 1,
  },
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget,
    paddingLeft: 12,
    borderRadius: radius.md,
  },
  fill: { flex: 1 },
  thumbnail: { width: 56, height: 56, borderRadius: radius.sm, marginVertical: spacing.xs },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: spacing.xs },
});
