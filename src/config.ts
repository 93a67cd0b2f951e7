/** The settings of a deployment; `.env.example` describes each value. */
interface AppConfig {
  brandName: string;
  /** A stored-media value (bucket, slash, path), or none. */
  brandLogoUrl: string | null;
  supportEmail: string;
  supportWhatsappUrl: string;
  /** Where the web app is, to which share links lead. */
  publicOrigin: string;
  /** The backend's direct address. */
  backendUrl: string;
  anonKey: string;
  /** Where requests go in place of the backend's own address; empty for none. */
  relayUrl: string;
  /** The public base address of each public bucket. */
  mediaBaseUrls: Record<string, string>;
  /** Whether the backend's storage serves pictures in the size that is asked for. */
  resizesImages: boolean;
  turnstileSiteKey: string;
  turnstileScriptUrl: string;
  googleClientId: string;
}

// Write each variable out in full: the bundler replaces exactly these expressions by their values.
const builtIn = {
  brandName: process.env.EXPO_PUBLIC_BRAND_NAME,
  brandLogoUrl: process.env.EXPO_PUBLIC_BRAND_LOGO_URL,
  supportEmail: process.env.EXPO_PUBLIC_SUPPORT_EMAIL,
  supportWhatsappUrl: process.env.EXPO_PUBLIC_SUPPORT_WHATSAPP_URL,
  publicOrigin: process.env.EXPO_PUBLIC_WEB_ORIGIN,
  backendUrl: process.env.EXPO_PUBLIC_BACKEND_URL,
  anonKey: process.env.EXPO_PUBLIC_ANON_KEY,
  relayUrl: process.env.EXPO_PUBLIC_RELAY_URL,
  profileMediaUrl: process.env.EXPO_PUBLIC_PROFILE_MEDIA_URL,
  postMediaUrl: process.env.EXPO_PUBLIC_POST_MEDIA_URL,
  productMediaUrl: process.env.EXPO_PUBLIC_PRODUCT_MEDIA_URL,
  appAssetsUrl: process.env.EXPO_PUBLIC_APP_ASSETS_URL,
  imageResizing: process.env.EXPO_PUBLIC_IMAGE_RESIZING,
  turnstileSiteKey: process.env.EXPO_PUBLIC_TURNSTILE_SITE_KEY,
  turnstileScriptUrl: process.env.EXPO_PUBLIC_TURNSTILE_SCRIPT_URL,
  googleClientId: process.env.EXPO_PUBLIC_GOOGLE_CLIENT_ID,
};

type Settings = { [name in keyof typeof builtIn]?: string };

const text = (value: string | undefined) => value?.trim() ?? '';
const address = (value: string | undefined) => text(value).replace(/\/+$/, '');

function makeConfig(settings: Settings): AppConfig {
  const backendUrl = address(settings.backendUrl) || 'http://localhost:54321';
  const publicOrigin = address(settings.publicOrigin);
  const mediaUrl = (bucket: string, own: string | undefined) =>
    address(own) || `${backendUrl}/storage/v1/object/public/${bucket}`;
  return {
    brandName: text(settings.brandName) || 'Orvelle',
    brandLogoUrl: text(settings.brandLogoUrl) || null,
    supportEmail: text(settings.supportEmail),
    supportWhatsappUrl: text(settings.supportWhatsappUrl),
    publicOrigin,
    backendUrl,
    anonKey: text(settings.anonKey) || 'no-key-configured',
    relayUrl: address(settings.relayUrl),
    mediaBaseUrls: {
      'profile-media': mediaUrl('profile-media', settings.profileMediaUrl),
      'post-media': mediaUrl('post-media', settings.postMediaUrl),
      'product-media': mediaUrl('product-media', settings.productMediaUrl),
      'app-assets': mediaUrl('app-assets', settings.appAssetsUrl),
    },
    resizesImages: text(settings.imageResizing) === 'on',
    turnstileSiteKey: text(settings.turnstileSiteKey),
    turnstileScriptUrl:
      text(settings.turnstileScriptUrl) || 'https://challenges.cloudflare.com/turnstile/v0/api.js',
    googleClientId: text(settings.googleClientId),
  };
}

// The process that serves the web build may put its own values into the page, so that one build
// runs against any backend.
const served = (globalThis as { dedevavConfig?: Settings }).dedevavConfig;

export const config = makeConfig({ ...builtIn, ...served });
