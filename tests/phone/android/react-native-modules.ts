// The native modules that React Native and its packages bring to Android.
import type { Host, NativeModule } from './host.ts';
import { INSETS, WINDOW } from './views.ts';

/**
 * Listening needs no work here: `tell` in start.ts hands events straight to the app's
 * RCTDeviceEventEmitter, whoever has subscribed. The one object is spread into several modules, so
 * it must stay without state.
 */
const events = { addListener() {}, removeListeners() {} };
const DISPLAY = { ...WINDOW, scale: 2.6, fontScale: 1, densityDpi: 420 };
/**
 * Keeps this module's entries apart from whatever else lies in `kept`. The key "theme" is stored
 * as "plain:theme".
 */
const STORED = 'plain:';

/**
 * The error comes first and is null in each call below, so the app sees no storage failure from
 * here.
 */
type Done = (error: null, found?: unknown) => void;

/** Null stands for a module that this app's phones don't have. */
export function reactNativeModules(
  host: Host,
  dom: NativeModule,
): Record<string, NativeModule | null> {
  // The values are built once, when the modules are made. Each getConstants() then returns the
  // same object.
  const constants = (values: object) => ({ getConstants: () => values });
  const { kept } = host;
  return {
    PlatformConstants: constants({
      isTesting: false,
      reactNativeVersion: { major: 0, minor: 85, patch: 3 },
      Version: 34,
      Release: '14',
      Model: 'Phone',
      uiMode: 'normal',
    }),
    DeviceInfo: constants({
      Dimensions: {
        window: DISPLAY,
        screen: DISPLAY,
        windowPhysicalPixels: DISPLAY,
        screenPhysicalPixels: DISPLAY,
      },
    }),
    SourceCode: constants({ scriptURL: 'file:///data/app/index.android.bundle' }),
    AppState: {
      ...events,
      ...constants({ initialAppState: 'active' }),
      // Calls back before it returns, not later as a real bridge would.
      getCurrentAppState: (done: (state: object) => void) => done({ app_state: 'active' }),
    },
    Appearance: { ...events, getColorScheme: () => 'light', setColorScheme() {} },
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true }),
    StatusBarManager: {
      ...constants({ HEIGHT: INSETS.top, DEFAULT_BACKGROUND_COLOR: 0 }),
      setColor() {},
      setTranslucent() {},
      setStyle() {},
      setHidden() {},
    },
    ExceptionsManager: {
      reportException: (data: { message: string; componentStack?: string }) =>
        host.fault('exception', `${data.message}\n${data.componentStack ?? ''}`),
    },
    NativeMicrotasksCxx: {
      // The promise makes `run` wait until the current code has ended. An error in it becomes a
      // fault of the phone instead of an unhandled rejection.
      queueMicrotask: (run: () => void) =>
        void Promise.resolve()
          .then(run)
          .catch((error) => host.fault('microtask', error)),
    },
    NativeIdleCallbacksCxx: {
      // Returns the timer's number, which is what cancelIdleCallback, plainly clearTimeout, takes.
      // The time left is 40 at each question, so work that checks it between steps can go on to
      // its end.
      requestIdleCallback: (run: (deadline: object) => void) =>
        host.setTimeout(() => run({ didTimeout: false, timeRemaining: () => 40 }), 1),
      cancelIdleCallback: host.clearTimeout,
    },
    NativeDOMCxx: dom,
    // Each flag has its usual value.
    NativeReactNativeFeatureFlagsCxx: new Proxy({}, { get: () => () => undefined }),
    AccessibilityInfo: {
      ...events,
      ...Object.fromEntries(
        ['ReduceMotion', 'TouchExploration', 'AccessibilityService', 'InvertColors'].map((name) => [
          `is${name}Enabled`,
          (done: (isOn: boolean) => void) => done(false),
        ]),
      ),
    },
    IntentAndroid: {
      getInitialURL: async () => host.link,
      canOpenURL: async () => true,
      // Opens nothing: the text goes to the list of deeds, where a test can look for it.
      openURL: async (url: string) => host.did(`open ${url}`),
      openSettings: async () => host.did('open settings'),
    },
    KeyboardObserver: events,
    DeviceEventManager: { invokeDefaultBackPressHandler: () => host.did('leave the app') },
    RNCAsyncStorage: {
      // Answers in the order of the keys, with null for a missing one. If only "plain:a" holds
      // "1", then ["a", "b"] gives [["a", "1"], ["b", null]]. An empty string stays one, because
      // ?? replaces only null and undefined.
      multiGet: (keys: string[], done: Done) =>
        done(
          null,
          keys.map((key) => [key, kept.get(STORED + key) ?? null]),
        ),
      // If a key occurs twice, its last value stays.
      multiSet(entries: [string, string][], done: Done) {
        for (const [key, value] of entries) kept.set(STORED + key, value);
        done(null);
      },
      multiRemove(keys: string[], done: Done) {
        for (const key of keys) kept.delete(STORED + key);
        done(null);
      },
      // flatMap filters and cuts in one go: an empty array drops a foreign key, and "plain:theme"
      // comes back as "theme".
      getAllKeys: (done: Done) =>
        done(
          null,
          [...kept.keys()].flatMap((key) =>
            key.startsWith(STORED) ? key.slice(STORED.length) : [],
          ),
        ),
    },
    WebSocketModule: {
      ...events,
      // The app passes the socket's number last, the host wants it first. The same number comes
      // back in the events about the socket.
      connect: (url: string, _protocols: unknown, _options: unknown, id: number) =>
        host.socket.connect(id, url),
      send: (text: string, id: number) => host.socket.send(id, text),
      close: (_code: number, _reason: string, id: number) => host.socket.close(id),
    },
    BlobModule: {
      ...constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'app.blobs' }),
      addNetworkingHandler() {},
      addWebSocketHandler() {},
      removeWebSocketHandler() {},
      release() {},
    },
    NativeAnimatedModule: {
      ...events,
      // There are no frames in between: after 1 ms the animation reports its end at the target
      // value. One that names no target, such as a decay, ends at 1. Without this report, code
      // that waits for the end of an animation would hang.
      startAnimatingNode: (
        _id: number,
        _node: number,
        { toValue = 1 }: { toValue?: number },
        done?: (end: object) => void,
      ) => host.setTimeout(() => done?.({ finished: true, value: toValue }), 1),
      getValue: (_node: number, done: (value: number) => void) => done(0),
    },
    RNCSafeAreaContext: constants({
      initialWindowMetrics: { insets: INSETS, frame: { x: 0, y: 0, ...WINDOW } },
    }),
    ...Object.fromEntries(
      [
        ...['NativePerformanceCxx', 'NativeIntersectionObserverCxx', 'NativeMutationObserverCxx'],
        ...['SegmentFetcher', 'NativeUnimoduleProxy', 'AsyncLocalStorage', 'HeadlessJsTaskSupport'],
        ...['RNC_AsyncSQLiteDBStorage', 'AsyncSQLiteDBStorage', 'PlatformLocalStorage'],
      ].map((name) => [name, null]),
    ),
  };
}
