// Plays Android's native side to the app. `device.ts` runs this inside the app's own engine, before its code.
import { EventEmitter, expoClasses, expoModules } from './expo-modules.ts';
import { type Host, type NativeModule, nativeModule } from './host.ts';
import { reactNativeModules } from './react-native-modules.ts';
import { playViews } from './views.ts';

export type { View } from './views.ts';

/** What Hermes 250829098, the engine of React Native 0.85, lacks and Node's has. */
const MISSING: [object, string[]][] = [
  [Array.prototype, ['toSorted']],
  [
    Intl,
    [
      ...['PluralRules', 'RelativeTimeFormat', 'ListFormat', 'DisplayNames', 'Segmenter'],
      ...['Locale', 'DurationFormat', 'supportedValuesOf'],
    ],
  ],
  [globalThis, ['WebAssembly', 'SharedArrayBuffer', 'Atomics', 'FinalizationRegistry']],
];

/** Makes the modules as they are asked for, as the phone does. */
function lazily(
  host: Host,
  played: Record<string, NativeModule | null | undefined>,
  { base = (): object => ({}), isMethod = /./ } = {},
) {
  // Names whose module is null or undefined are remembered too, so the check below has to be
  // `has`, not the value itself.
  const made = new Map<string, NativeModule | null | undefined>();
  return (name: string) => {
    if (!made.has(name)) {
      // A name listed as null stays null, which means that the phone lacks it. A name that isn't
      // listed at all gets an empty object, so nativeModule still makes a module for it.
      const own = name in played ? played[name] : {};
      // `base` is called for each module, so no two Expo modules share an emitter. What `played`
      // defines overrides what the base has.
      made.set(name, own && nativeModule(host, name, Object.assign(base(), own), isMethod));
    }
    return made.get(name);
  };
}

/**
 * Has to run before the app's bundle, which finds its globals and modules here as it loads. The
 * returned `call` and `tell` are of use only after that, when the app has registered its callable
 * modules.
 */
export function startAndroid(host: Host) {
  // These are the objects of the engine that this script runs in, so Node's own, which the tests
  // use, keep everything. deleteProperty just returns false for what can't be removed.
  for (const [place, names] of MISSING)
    for (const name of names) Reflect.deleteProperty(place, name);

  // Filled by the app through RN$registerCallableModule. It holds functions that make a module,
  // not the modules, and they run only when somebody calls in.
  const callable: Record<string, () => Record<string, (...args: unknown[]) => void>> = {};
  const views = playViews(host);
  const ofReactNative = lazily(host, reactNativeModules(host, views.dom));
  const ofExpo = lazily(host, expoModules(host), {
    base: () => new EventEmitter(),
    isMethod: /Async$/,
  });
  const isExpo = (name: string) => /^(Expo|Exponent|EX)/.test(name);
  // Expo's modules are to be found under `expo.modules` alone. Asked here for
  // "ExponentImagePicker", the phone answers null.
  const reactNative = (name: string) => (isExpo(name) ? null : ofReactNative(name));
  // Looks a module up at the moment of access, so nothing is made in advance. Null turns into
  // undefined, and `in` says false for such a module. Symbols, which engines ask for on their own,
  // don't reach `find`.
  const byName = (find: (name: string) => unknown) =>
    new Proxy(
      {},
      {
        get: (_, name) => (typeof name === 'string' ? (find(name) ?? undefined) : undefined),
        has: (_, name) => typeof name === 'string' && !!find(name),
      },
    );
  const print = () => {};

  Object.assign(globalThis, {
    window: globalThis,
    self: globalThis,
    dedevavConfig: host.settings,
    console: {
      ...{ log: print, info: print, warn: print, debug: print, trace: print },
      ...{ group: print, groupEnd: print, groupCollapsed: print, table: print, assert: print },
      // Counts as a fault, unlike the other levels, which are dropped. A React warning that goes
      // through console.error therefore shows up in a test's faults.
      error: (...words: unknown[]) => host.fault('console.error', words),
    },
    HermesInternal: {
      getRuntimeProperties: () => ({ 'OSS Release Version': '', Build: 'Release' }),
      hasPromise: () => true,
      hasES6Class: () => true,
      useEngineQueue: () => true,
    },
    setTimeout: host.setTimeout,
    clearTimeout: host.clearTimeout,
    setInterval: host.setInterval,
    clearInterval: host.clearTimeout,
    // The number it returns is one of the host's timers, so clearImmediate can be the same
    // function as clearTimeout.
    setImmediate: (run: () => void, ...args: unknown[]) => host.setTimeout(run, 0, ...args),
    clearImmediate: host.clearTimeout,
    requestAnimationFrame: (run: (now: number) => void) =>
      host.setTimeout(() => run(host.now()), 8),
    cancelAnimationFrame: host.clearTimeout,
    performance: { now: host.now },
    nativePerformanceNow: host.now,
    btoa: host.btoa,
    atob: host.atob,
    TextEncoder: class {
      /**
       * The host's bytes belong to another engine, where Uint8Array is a different class. Copying
       * them makes an array that passes the app's own `instanceof` checks.
       */
      encode = (text = '') => Uint8Array.from(host.encode(text));
    },
    nativeFabricUIManager: views.uiManager,
    __nativeComponentRegistry__hasComponent: () => true,
    RN$Bridgeless: true,
    RN$LegacyInterop_UIManager_getConstants: () => ({}),
    RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
    RN$registerCallableModule: (name: string, make: (typeof callable)[string]) => {
      callable[name] = make;
    },
    nativeModuleProxy: byName(reactNative),
    __turboModuleProxy: reactNative,
    expo: { ...expoClasses(host), modules: byName(ofExpo) },
  });

  // The two ways in differ when the app isn't ready: `call` throws if the module isn't registered,
  // while `tell` does nothing without an emitter.
  return {
    ...views,
    call: (module: string, method: string, ...args: unknown[]) => {
      const { [module]: make } = callable;
      if (!make) throw new Error(`The app has no ${module}: it did not start`);
      make()[method]!(...args);
    },
    /** An event of the phone, such as a link or the back button. */
    tell: (event: string, data: unknown = {}) =>
      callable.RCTDeviceEventEmitter?.().emit?.(event, data),
  };
}
