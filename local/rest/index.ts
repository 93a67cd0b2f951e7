import { json, type Service } from '../backend.ts';

export const handleRest: Service = async () => json({ message: 'not built yet' }, 501);
