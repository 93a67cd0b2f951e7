import { json, type Service } from '../backend.ts';

export const handleFunctions: Service = async () => json({ message: 'not built yet' }, 501);
