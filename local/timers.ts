import type { Backend } from './backend.ts';

const MINUTE = 60_000;

/** Calls the database's timed work every minute, as the hosted scheduler does. */
export function startTimers(backend: Backend): () => void {
  const timer = setInterval(async () => {
    try {
      await backend.db.query('select jobs.run($1)', [new Date(backend.now()).toISOString()]);
    } catch (error) {
      console.error('Timed work failed:', error);
    }
  }, MINUTE);
  return () => clearInterval(timer);
}
