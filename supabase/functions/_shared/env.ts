/** All that a function works with beyond its request; whoever runs the function provides it. */
export interface Env {
  /** The backend's address, without a trailing slash. */
  url: string;
  anonKey: string;
  serviceKey: string;
}

export type Handler = (request: Request, env: Env) => Promise<Response>;
