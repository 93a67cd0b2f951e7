// The native modules that Expo brings to Android, and the classes that they are made of.
import type { Host, NativeModule, Reply } from './host.ts';

type Listener = (...args: unknown[]) => void;

/**
 * Plays Expo's emitter in plain JavaScript. Each event has a set of listeners, so the same
 * function added twice is called once, and an unknown event counts zero listeners.
 */
export class EventEmitter {
  readonly listeners = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener) {
    const listeners = this.listeners.get(event) ?? new Set();
    // `Set.add` returns the set, so this both adds the listener and stores a set that was just
    // made.
    this.listeners.set(event, listeners.add(listener));
    // `remove` keeps hold of this very set. Called after `removeAllListeners`, it touches the
    // dropped set and leaves listeners added since alone.
    return { remove: () => void listeners.delete(listener) };
  }
  removeListener(event: string, listener: Listener) {
    this.listeners.get(event)?.delete(listener);
  }
  removeAllListeners(event: string) {
    this.listeners.delete(event);
  }
  listenerCount(event: string) {
    return this.listeners.get(event)?.size ?? 0;
  }
  emit(event: string, ...args: unknown[]) {
    // Looping over a copy fixes who is called: a listener that adds another during the event
    // doesn't get it called in the same round.
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(...args);
  }
}
class SharedObject extends EventEmitter {
  release() {}
}
class SharedRef extends SharedObject {}

class Picture extends SharedRef {
  saveAsync = async () => ({
    uri: 'file:///cache/edited.jpg',
    width: 640,
    height: 480,
    base64: 'QQ==',
  });
}
/**
 * Edits change nothing: whatever was cropped or resized, rendering gives a new `Picture` that
 * saves as the same 640 by 480 file.
 */
class Editor extends SharedObject {
  crop() {}
  resize() {}
  renderAsync = async () => new Picture();
}

/**
 * Marks the secure entries within `kept`, so that `token` is stored as `secret:token` and can't
 * collide with a plain `token`.
 */
const SECRET = 'secret:';
const granted = async () => ({
  granted: true,
  status: 'granted',
  expires: 'never',
  canAskAgain: true,
});

/**
 * `NativeModule` is the emitter class itself, so modules built on it can be listened to. A reload
 * is only noted through `host.did`; nothing restarts.
 */
export function expoClasses(host: Host) {
  return {
    EventEmitter,
    NativeModule: EventEmitter,
    SharedObject,
    SharedRef,
    uuidv4: host.randomUUID,
    // Components from native modules take any property.
    getViewConfig: () => ({
      validAttributes: new Proxy({}, { get: () => ({}), has: () => true }),
      directEventTypes: { topLoad: { registrationName: 'onLoad' } },
    }),
    reloadAppAsync: async () => host.did('reload'),
  };
}

/** Undefined stands for a module that only other apps have. */
export function expoModules(host: Host): Record<string, NativeModule | undefined> {
  // This is the host's own map, not a copy, so what is stored here is still found when the modules
  // are built again for the same host.
  const { kept } = host;

  class NativeResponse extends SharedObject {
    /**
     * Filled by `NativeRequest.start`. Until then the getters below throw, as there is no reply to
     * read from.
     */
    reply!: Reply;
    bodyUsed = false;
    get _rawHeaders() {
      return this.reply.headers;
    }
    get status() {
      return this.reply.status;
    }
    get statusText() {
      return this.reply.statusText;
    }
    get url() {
      return this.reply.url;
    }
    get redirected() {
      return this.reply.redirected;
    }
    /**
     * The body comes whole rather than in pieces. `arrayBuffer` and `text` both read through here,
     * so each of them marks the body as used.
     */
    async startStreaming() {
      this.bodyUsed = true;
      return Uint8Array.from(this.reply.body);
    }
    async arrayBuffer() {
      return (await this.startStreaming()).buffer;
    }
    async text() {
      return host.decode(await this.startStreaming());
    }
    cancelStreaming() {}
  }
  class NativeRequest extends SharedObject {
    /**
     * Does nothing until `start` puts the real cancel function here, so cancelling early is
     * harmless.
     */
    cancel = () => {};
    constructor(readonly response: NativeResponse) {
      super();
    }
    async start(url: string, request: Parameters<Host['fetch']>[1], body: Uint8Array | null) {
      const sent = host.fetch(url, request, body);
      this.cancel = sent.cancel;
      const reply = await sent.reply;
      // A string is the reason why no reply came, and becomes an exception. A status such as 404
      // is an ordinary reply and passes.
      if (typeof reply === 'string') throw new Error(reply);
      this.response.reply = reply;
      return this.response;
    }
  }

  return {
    ExponentConstants: {
      manifest: JSON.stringify({
        name: 'Orvelle',
        slug: 'dedevav',
        scheme: 'dedevav',
        version: '1.0.0',
        extra: { eas: { projectId: 'project' } },
      }),
      statusBarHeight: 24,
      executionEnvironment: 'bare',
    },
    ExpoFetchModule: { NativeRequest, NativeResponse },
    ExpoSecureStore: {
      // A key that was never stored gives null, not undefined.
      getValueWithKeyAsync: async (key: string) => kept.get(SECRET + key) ?? null,
      setValueWithKeyAsync: async (value: string, key: string) =>
        void kept.set(SECRET + key, value),
      deleteValueWithKeyAsync: async (key: string) => void kept.delete(SECRET + key),
    },
    ExpoLocalization: {
      getLocales: () => [{ languageTag: 'fr-CG', languageCode: 'fr', regionCode: 'CG' }],
      getCalendars: () => [{ calendar: 'gregory', timeZone: 'Africa/Brazzaville' }],
    },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: async () => {} },
    ExpoAsset: { downloadAsync: async (url: string) => url },
    ExpoCrypto: {
      randomUUID: host.randomUUID,
      // Works on bytes, whatever the array's element type: a `Uint32Array` of 4 numbers gets 16
      // random bytes.
      getRandomValues: ({ buffer }: Uint32Array) =>
        new Uint8Array(buffer).set(Uint8Array.from(host.randomBytes(buffer.byteLength))),
      digestAsync: undefined,
      // The digest is written into the caller's array, which needs room for it: `set` throws when
      // the array is too short.
      digest: (algorithm: string, into: Uint8Array, data: Uint8Array) =>
        into.set(Uint8Array.from(host.hash(algorithm, data))),
      // Each byte becomes two hex digits, so 10 gives `0a`. Without the padding, small bytes would
      // shorten the text and make it ambiguous.
      digestStringAsync: async (algorithm: string, text: string) =>
        [...host.hash(algorithm, text)].map((byte) => byte.toString(16).padStart(2, '0')).join(''),
    },
    ExpoCryptoAES: { EncryptionKey: class {}, SealedData: class {} },
    ExpoNetwork: {
      getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }),
    },
    ExpoLinking: { getLinkingURL: () => host.link },
    ExpoApplication: {
      applicationId: 'app.dedevav',
      nativeApplicationVersion: '1.0.0',
      nativeBuildVersion: '1',
    },
    ExpoDevice: { isDevice: true, osName: 'Android', osVersion: '14', deviceType: 1 },
    ExponentImagePicker: {
      getMediaLibraryPermissionsAsync: granted,
      getCameraPermissionsAsync: granted,
    },
    ExpoImageManipulator: { manipulate: () => new Editor() },
    ExpoCamera: { getCameraPermissionsAsync: granted, requestCameraPermissionsAsync: granted },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: granted,
      requestPermissionsAsync: granted,
    },
    ExpoPushTokenManager: { getDevicePushTokenAsync: async () => 'device-token' },
    NotificationsServerRegistrationModule: { getInstallationIdAsync: async () => 'installation' },
    ExpoNotificationsEmitter: {
      // Gives null when no push message started the app; otherwise its data sits as deep as in a
      // real notification response.
      getLastNotificationResponse: () =>
        host.push && {
          notification: { request: { identifier: 'push', content: { data: host.push } } },
        },
      clearLastNotificationResponse() {},
    },
    ExpoUpdates: { isEnabled: false, isEmbeddedLaunch: true, initialContext: {} },
    ExpoWebBrowser: {
      // No browser opens: the address is noted for the test to check, and the app is told that it
      // worked.
      openBrowserAsync: async (url: string) => {
        host.did(`browser ${url}`);
        return { type: 'opened' };
      },
    },
    ExpoImage: { Image: class extends SharedRef {} },
    ExpoGo: undefined,
    NativeModulesProxy: undefined,
    ExpoModulesCoreJSLogger: undefined,
  };
}
