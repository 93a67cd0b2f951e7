/*
 * Offers two photo fields for forms, a wide cover and a small avatar, both driven by an upload
 * that the caller owns. Each shows the freshly chosen picture if there is one, else the stored
 * one, else an empty look. Both hand their content to PhotoField, which adds the label, the press
 * and the error, so choosing a photo works the same in each.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { CachedImage } from '#/ui/CachedImage';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { FieldLabel } from '#/ui/FieldLabel';
import { Icon, type IconName } from '#/ui/Icon';
import { resolveImageUrl } from '#/ui/media/stored-media';
import type { usePhotoUpload } from '#/ui/media/use-photo-upload';
import { onDark, shade } from '#/ui/palette';
import { Tap, type TapProps } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';

/**
 * What both fields need. The label is read twice, as the text above the picture and as the name of
 * the button for screen readers.
 */
interface PhotoFieldProps {
  label: string;
  /** The photo in use until another one is saved. */
  stored: string | null;
  /**
   * The fields keep no state of their own: the preview, the busy flag, the error and the way to
   * choose a photo all come from here. A form with two photos needs two of these, or both fields
   * would show the same picture.
   */
  photo: ReturnType<typeof usePhotoUpload>;
}

/** A form's wide photo, such as a cover: pressed to choose another. */
export function CoverField({ label, stored, photo }: PhotoFieldProps) {
  const colors = useColors();
  const { t } = useTranslation('pages');
  // The preview comes first, so a new choice is seen before the form is saved. Without any picture
  // the dashed border stays. With one, the filled style comes last in the list and its border
  // width of 0 wins over the 1 before it.
  const uri = resolveImageUrl(photo.preview ?? stored);
  return (
    <PhotoField
      label={label}
      photo={photo}
      style={[
        styles.cover,
        { backgroundColor: colors.surface, borderColor: colors.border },
        uri !== undefined && styles.filled,
      ]}
    >
      {uri && <CachedImage source={{ uri }} style={StyleSheet.absoluteFill} />}
      <View style={styles.change}>
        {photo.uploading ? (
          <ActivityIndicator size="small" color={onDark} />
        ) : (
          <Icon name="camera-outline" size={iconSize.md} color={onDark} />
        )}
        <Txt size="sm" weight="semibold" style={styles.onDark}>
          {t('manage.changePhoto')}
        </Txt>
      </View>
    </PhotoField>
  );
}

/** A form's avatar: square for a Page, round for a person. */
export function AvatarField({
  label,
  stored,
  photo,
  icon = 'person-outline',
  person,
}: PhotoFieldProps & {
  /** While there is no photo. */
  icon?: IconName;
  /** Whose initials stand in for a photo. */
  person?: { name: string; id: string };
}) {
  const colors = useColors();
  // This address serves both looks. With a person, Avatar gets it together with the name and id
  // and deals with a missing picture itself. Without one, a square box shows the picture or else
  // the icon.
  const uri = resolveImageUrl(photo.preview ?? stored);
  return (
    <PhotoField label={label} photo={photo} style={styles.avatar}>
      {person ? (
        <Avatar uri={uri} name={person.name} seed={person.id} size={PICTURE_SIZE} />
      ) : (
        <View
          style={[
            styles.picture,
            { backgroundColor: colors.surface, borderColor: colors.border },
            uri !== undefined && styles.filled,
          ]}
        >
          {uri ? (
            <CachedImage source={{ uri }} style={StyleSheet.absoluteFill} />
          ) : (
            <Icon name={icon} size={iconSize.xl} color={colors.textSecondary} />
          )}
        </View>
      )}
      <View
        style={[styles.badge, { backgroundColor: colors.primary, borderColor: colors.background }]}
      >
        {photo.uploading ? (
          <ActivityIndicator size="small" color={colors.primaryContrast} />
        ) : (
          <Icon name="camera" size={iconSize.sm} color={colors.primaryContrast} />
        )}
      </View>
    </PhotoField>
  );
}

/**
 * Makes the whole picture one button. It is disabled during an upload, so a second choice can't
 * start while the first is being sent, and aria-busy tells screen readers why it doesn't respond.
 */
function PhotoField({
  label,
  photo,
  style,
  children,
}: Omit<PhotoFieldProps, 'stored'> & Pick<TapProps, 'style' | 'children'>) {
  return (
    <View style={styles.field}>
      <FieldLabel>{label}</FieldLabel>
      <Tap
        aria-label={label}
        aria-busy={photo.uploading}
        disabled={photo.uploading}
        onPress={() => photo.choose()}
        style={style}
      >
        {children}
      </Tap>
      <PhotoError photo={photo} />
    </View>
  );
}

/**
 * Sorts the upload's error keys into three messages. Both format keys share one text, a refused
 * gallery permission has its own, and every other key falls through to the general upload message,
 * so a new key still shows something.
 */
function PhotoError({ photo: { errorKey } }: Pick<PhotoFieldProps, 'photo'>) {
  const { t } = useTranslation(['pages', 'common']);
  if (!errorKey) return null;
  const isKnown = errorKey === 'unsupportedFormat' || errorKey === 'unsupportedFormatSome';
  const text = isKnown
    ? t('common:imagePicker.unsupportedFormat')
    : t(
        errorKey === 'galleryPermissionDenied'
          ? 'manage.photoPermissionDenied'
          : 'manage.photoUploadError',
      );
  return <ErrorTooltip message={text} />;
}

/**
 * Shared by Avatar and the square box, so both looks are equally large. It must stand above the
 * styles, which read it when the module loads.
 */
const PICTURE_SIZE = 88;

/**
 * The avatar's box is 8 wider and higher than its picture, 96 against 88, which leaves room for
 * the badge in the bottom right corner. The badge can be smaller than minTouchTarget because the
 * box around it takes the press.
 */
const styles = StyleSheet.create({
  field: { gap: spacing.xs },
  cover: {
    height: 140,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  filled: { borderWidth: 0 },
  change: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 36,
    paddingHorizontal: 14,
    borderRadius: radius.full,
    backgroundColor: shade,
  },
  onDark: { color: onDark },
  avatar: { width: 96, height: 96 },
  picture: {
    width: PICTURE_SIZE,
    height: PICTURE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    borderWidth: 1,
    borderStyle: 'dashed',
    borderRadius: radius.lg,
  },
  badge: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: minTouchTarget - 12,
    height: minTouchTarget - 12,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.full,
  },
});
