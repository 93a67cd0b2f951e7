// A browser that blocks storage gets one that lasts as long as the page.
const memory = new Map<string, string>();

function browserStorage(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}

function keysFrom(prefix: string): string[] {
  const kept = browserStorage();
  return (kept ? Object.keys(kept) : [...memory.keys()]).filter((key) => key.startsWith(prefix));
}

export const storage = {
  async getItem(key: string): Promise<string | null> {
    const kept = browserStorage();
    return kept ? kept.getItem(key) : (memory.get(key) ?? null);
  },
  async setItem(key: string, value: string): Promise<void> {
    const kept = browserStorage();
    if (kept) kept.setItem(key, value);
    else memory.set(key, value);
  },
  async removeItem(key: string): Promise<void> {
    const kept = browserStorage();
    if (kept) kept.removeItem(key);
    else memory.delete(key);
  },
  async getAll(prefix: string): Promise<string[]> {
    const values = await Promise.all(keysFrom(prefix).map(storage.getItem));
    return values.filter((value) => value !== null);
  },
  async removeAll(prefix: string): Promise<void> {
    for (const key of keysFrom(prefix)) await storage.removeItem(key);
  },
};
