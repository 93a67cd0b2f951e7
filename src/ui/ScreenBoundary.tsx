/*
 * Catches errors thrown while a screen renders and puts a failure page in its place, with buttons
 * to retry and to go back. An error sets a flag that swaps the children for that page. Retrying
 * clears the flag and mounts the children afresh, and a repeated error brings the page back.
 */
import { Component, type ReactElement, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { takeOverFirstScreen } from '#/platform/landing';
import { Button } from './Button';
import { goBackOr } from './navigation';
import { EmptyState } from './states';
import { useColors } from './theme';

interface Props {
  children: ReactElement;
}

/**
 * A class because React has no hook for error boundaries. Errors in event handlers do not arrive
 * here.
 */
class ScreenBoundary extends Component<Props> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <FailedScreen onRetry={() => this.setState({ hasFailed: false })} />;
  }
}

/** The `screenLayout` of every stack: a fault in one screen closes neither the others nor the app. */
export const screenBoundary = ({ children }: Props) => <ScreenBoundary>{children}</ScreenBoundary>;

function FailedScreen({ onRetry }: { onRetry: () => void }) {
  const colors = useColors();
  const { t } = useFirstTexts('common');
  // `void` drops the result, since React would take a returned value for a cleanup function.
  useEffect(() => void takeOverFirstScreen(), []);
  return (
    <View role="alert" style={[styles.screen, { backgroundColor: colors.background }]}>
      <EmptyState
        icon="alert-circle-outline"
        heading={1}
        title={t('failedScreen.title')}
        text={t('failedScreen.text')}
      >
        <Button title={t('retry')} onPress={onRetry} />
        <Button kind="ghost" title={t('back')} onPress={() => goBackOr('/')} />
      </EmptyState>
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
