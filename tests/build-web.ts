import { buildWeb } from '../local/web-build.ts';

/** Runs once before the journeys, so that no worker builds the app for itself. */
export async function setup(): Promise<void> {
  await buildWeb();
}
