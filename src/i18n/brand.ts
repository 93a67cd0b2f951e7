import { config } from '../config';

export const BRAND_NAME = config.brandName;
/** A stored-media value (bucket, slash, path), or none. */
export const BRAND_LOGO_URL = config.brandLogoUrl;
export const SUPPORT_EMAIL = config.supportEmail;
/** An https link that opens a chat with the support, or empty. */
export const SUPPORT_WHATSAPP_URL = config.supportWhatsappUrl;
