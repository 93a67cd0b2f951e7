import { json, type Service } from '../backend.ts';

export const handleStorage: Service = async () => json({ message: 'not built yet' }, 501);
