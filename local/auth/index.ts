import { json, type Service } from '../backend.ts';

export const handleAuth: Service = async () => json({ message: 'not built yet' }, 501);
