import { createHmac } from 'node:crypto';
import { type Backend, json, type Service } from './backend.ts';
import { signToken } from './tokens.ts';

/** The project's API keys, as a hosted one has them: the public one, and that of our servers. */
export const keysOf = (jwtSecret: string) => ({
  anonKey: `sb_publishable_${nameOf('anon', jwtSecret)}`,
  serviceKey: `sb_secret_${nameOf('service_role', jwtSecret)}`,
});

// The same after a restart: browsers keep the page that names the key.
const nameOf = (role: string, jwtSecret: string) =>
  createHmac('sha256', jwtSecret).update(role).digest('base64url').slice(0, 31);

/** The services know only tokens: the one that stands for a key. What is no key of ours stays as it is. */
export function tokenOf(key: string, { anonKey, serviceKey, jwtSecret }: Backend): string {
  if (key === anonKey) return signToken({ role: 'anon' }, jwtSecret);
  if (key === serviceKey) return signToken({ role: 'service_role' }, jwtSecret);
  return key;
}

/** Keys come in `apikey`, and a person's token as the bearer. */
export const behindGateway =
  (service: Service): Service =>
  async (request, backend) => {
    const { headers } = request;
    const key = headers.get('apikey');
    const token = key && tokenOf(key, backend);
    if (headers.get('authorization')?.startsWith('Bearer sb_') || token?.startsWith('sb_')) {
      return json({ message: 'Invalid API key' }, 401);
    }
    if (token && !headers.has('authorization')) headers.set('authorization', `Bearer ${token}`);
    return service(request, backend);
  };
