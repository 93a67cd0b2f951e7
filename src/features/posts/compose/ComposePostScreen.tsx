/*
 * Puts together the screen on which a post is written and published. useComposer owns the draft,
 * the photo picker and the publishing state; the parts of the form read from it and send partial
 * changes back through `change`. Once the post is published and this screen has focus, the feed is
 * restarted and the user is taken back to it. A failure keeps the form in place and adds a notice
 * with a retry button.
 */
import { router, useIsFocused } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { errorText } from '#/core/errors';
import { ForActor } from '#/core/ForActor';
import { restartFeed } from '#/features/feed/use-feed';
import { Button } from '#/ui/Button';
import { CONTENT_RULES_ROUTE } from '#/ui/ContentRulesLink';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { IconButton } from '#/ui/IconButton';
import { KeyboardAvoidingScreen } from '#/ui/KeyboardAvoidingScreen';
import type { ImagePickerErrorKey } from '#/ui/media/use-photo-picker';
import { Notice } from '#/ui/Notice';
import { goBackOr, useBackToFeed } from '#/ui/navigation';
import { TextField } from '#/ui/TextField';
import { useColors } from '#/ui/theme';
import { cardShadow, minTouchTarget, radius, spacing, webContentMaxWidth } from '#/ui/tokens';
import { AuthorRow } from './components/AuthorRow';
import { ComposerBar } from './components/ComposerBar';
import { CtaChoice } from './components/CtaChoice';
import { PhotoArea } from './components/PhotoArea';
import { TypeTabs } from './components/TypeTabs';
import { PostInDoubt } from './publish';
import { useComposer } from './use-composer';

/**
 * ForActor supplies the actor, so Composer and its hooks can rely on having one from their first
 * render.
 */
export function ComposePostScreen() {
  return <ForActor>{(actor) => <Composer actor={actor} />}</ForActor>;
}

function Composer({ actor }: { actor: ActiveActor }) {
  const colors = useColors();
  const insets = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { t } = useTranslation('content');
  const composer = useComposer(actor);
  const { draft, change, picker, failure, published } = composer;
  const scroll = useRef<ScrollView>(null);

  // If another screen is open meanwhile, it stays open.
  const isFocused = useIsFocused();
  // A post published while another screen lies on top leaves this false; it turns true when focus
  // returns, and the screen is left then.
  const isDone = published && isFocused;
  const backToFeed = useBackToFeed();
  // An effect event sees the latest actor and backToFeed without being a dependency, so a change
  // in either cannot trigger leaving a second time. The feed is restarted before the navigation to
  // it.
  const leave = useEffectEvent(() => {
    restartFeed(actor);
    backToFeed();
  });
  useEffect(() => {
    if (isDone) leave();
  }, [isDone]);

  // The error is below the form, where the keyboard or the photos may hide it.
  useEffect(() => {
    // Runs for each new failure value, so a retry that fails with a new error object scrolls down
    // again.
    if (failure) scroll.current?.scrollToEnd();
  }, [failure]);

  // On narrow windows `card` is false, which a style array ignores, and the column keeps its full
  // width. On wide ones the card leaves spacing.md on both sides and stops growing at 640.
  const isWide = width >= 700;
  const card = isWide && [
    styles.card,
    { width: Math.min(width - 2 * spacing.md, 640), borderColor: colors.border },
  ];
  // The rules button is a sibling of the ScrollView, so it floats while the form scrolls. In
  // windows wider than webContentMaxWidth, half of the excess is added to its right offset, which
  // keeps it at the edge of the centred content. Retry calls the same `publish` as the bar and is
  // disabled by the same canPublish.
  return (
    <KeyboardAvoidingScreen style={{ backgroundColor: colors.background }}>
      <ComposerBar composer={composer} onClose={() => goBackOr('/(app)/(feed)')} />
      <ScrollView
        ref={scroll}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: insets.bottom + RULES_ROOM }]}
      >
        <View style={[styles.column, card]}>
          <AuthorRow
            actor={actor}
            audience={draft.audience}
            onChange={(audience) => change({ audience })}
          />
          <TypeTabs type={draft.type} onChange={(type) => change({ type })} />
          {actor.kind === 'PAGE' && (
            <CtaChoice pageId={actor.pageId} draft={draft} onChange={change} />
          )}
          {draft.type === 'IMAGE' && <PhotoArea composer={composer} />}
          <TextField
            label={t('compose.label')}
            hideLabel
            placeholder={t(
              draft.type === 'IMAGE' ? 'compose.captionPlaceholder' : 'compose.placeholder',
            )}
            value={draft.text}
            onChangeText={(text) => change({ text })}
            maxLength={composer.limit}
            counter
            multiline
            numberOfLines={draft.type === 'IMAGE' ? 4 : 7}
          />
          {picker.errorKey && <ErrorTooltip message={pickerText(picker.errorKey)} />}
          {failure !== null && (
            <Notice
              tone="danger"
              title={t(failure instanceof PostInDoubt ? 'compose.inDoubt' : 'compose.notPublished')}
              text={errorText(failure)}
            >
              <Button
                title={t('common:retry')}
                kind="ghost"
                compact
                disabled={!composer.canPublish}
                onPress={composer.publish}
              />
            </Notice>
          )}
        </View>
      </ScrollView>
      <IconButton
        icon="alert-circle-outline"
        label={t('support:contentRules.link.title')}
        color="primary"
        onPress={() => router.push(CONTENT_RULES_ROUTE)}
        style={[
          styles.rules,
          {
            bottom: insets.bottom + spacing.md,
            right: Math.max(0, (width - webContentMaxWidth) / 2) + spacing.md,
            backgroundColor: colors.background,
            borderColor: colors.primaryTintBorder,
          },
        ]}
      />
    </KeyboardAvoidingScreen>
  );

  // A function declaration is hoisted, so the JSX above can call it although it stands after the
  // return. Two keys have texts of their own for composing; the rest use the common picker texts,
  // which receive the count.
  function pickerText(key: ImagePickerErrorKey) {
    if (key === 'galleryPermissionDenied') return t('compose.permissionDenied');
    if (key === 'failed') return t('compose.imageProcessingError');
    return t(`common:imagePicker.${key}`, { count: picker.errorCount });
  }
}

const RULES_SIZE = minTouchTarget + spacing.xs;
/**
 * Added to the bottom inset as padding under the form, to make room for the floating button.
 */
const RULES_ROOM = RULES_SIZE + spacing.xl;

const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center' },
  column: { width: '100%', padding: spacing.md, gap: spacing.md },
  card: { marginTop: spacing.lg, borderWidth: 1, borderRadius: radius.lg, padding: spacing.lg },
  rules: {
    position: 'absolute',
    width: RULES_SIZE,
    height: RULES_SIZE,
    borderWidth: 1,
    ...cardShadow,
  },
});
