import type { Providers } from './ai/model.ts';

/** All that a function works with beyond its request; whoever runs the function provides it. */
export interface Env {
  /** The backend's address, without a trailing slash. */
  url: string;
  anonKey: string;
  serviceKey: string;
  /** The AI providers that have a key. */
  ai: Providers;
}

export type Handler = (request: Request, env: Env) => Promise<Response>;
