import { type ComponentType, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { classifySupabaseError, errorText } from '#/core/errors';
import { takeOverFirstScreen } from '#/platform/landing';
import { ErrorState, LoadingState } from '#/ui/states';

type Screen = ComponentType<object>;

interface Source {
  load: () => Promise<{ default: Screen }>;
  loaded: () => Screen | undefined;
  screen?: Screen;
}

/**
 * A screen whose code is fetched as it opens. On a bad network that takes time, or fails. `loaded` has it
 * at once if it came with another screen.
 */
export function deferScreen(
  load: Source['load'],
  loaded: () => Screen | undefined = () => undefined,
): Screen {
  const source: Source = { load, loaded };
  return (props) => <DeferredScreen source={source} screenProps={props} />;
}

function DeferredScreen({ source, screenProps }: { source: Source; screenProps: object }) {
  const [Opened, setOpened] = useState(() => source.screen ?? source.loaded());
  const [tries, setTries] = useState(1);
  const [failure, setFailure] = useState({ tries: 0, isReplaced: false, text: '' });

  useEffect(() => {
    if (source.screen ?? source.loaded()) return;
    source.load().then(
      (module) => {
        source.screen = module.default;
        setOpened(() => module.default);
      },
      (error) => {
        // The screen may have a fault of its own.
        console.error(error);
        // What the page has shown so far would cover the way to try again.
        takeOverFirstScreen();
        const isReplaced = classifySupabaseError(String(error)) === 'appReplaced';
        setFailure({ tries, isReplaced, text: errorText(error) });
      },
    );
  }, [source, tries]);

  const hasFailed = failure.tries === tries;
  useEffect(() => {
    if (!hasFailed) return;
    const tryAgain = () => setTries((before) => before + 1);
    window.addEventListener('online', tryAgain);
    return () => window.removeEventListener('online', tryAgain);
  }, [hasFailed]);

  function retry() {
    if (failure.isReplaced) window.location.reload();
    else setTries(tries + 1);
  }

  if (Opened) return <Opened {...screenProps} />;
  return (
    <View style={styles.place}>
      {hasFailed ? <ErrorState message={failure.text} onRetry={retry} /> : <LoadingState />}
    </View>
  );
}

const styles = StyleSheet.create({ place: { flex: 1, justifyContent: 'center' } });
