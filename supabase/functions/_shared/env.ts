import type { Providers } from './ai/model.ts';
import type { IdentityService } from './identity/service.ts';
import type { MailService } from './mail/service.ts';
import type { Aggregator } from './payments/aggregator.ts';
import type { PushService } from './push/service.ts';
import type { Web } from './web.ts';

/** All that a function works with beyond its request; whoever runs the function provides it. */
export interface Env {
  /** The backend's address, without a trailing slash. */
  url: string;
  /** The public key. */
  anonKey: string;
  /** The secret keys in force. The first is ours. */
  serviceKeys: string[];
  /** The project's secrets by name, from which all that follows is made. */
  setting?(name: string): string | undefined;
  /** The AI providers that have a key. */
  ai: Providers;
  web: Web;
  /** Takes Mobile Money payments, where one is set up. */
  aggregator?: Aggregator;
  push?: PushService;
  /** Sends e-mails, where one is set up. */
  mail?: MailService;
  /** Checks identity papers, where one is set up. */
  identity?: IdentityService;
  /** The app's name, as messages give it. */
  brandName?: string;
  /** Where the web app lives, for links in messages. */
  webOrigin?: string;
  /** Signs the links that end announcement e-mails. */
  unsubscribeSecret?: string;
}

export type Handler = (request: Request, env: Env) => Promise<Response>;
