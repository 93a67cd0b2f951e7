// A browser that blocks storage gets one that lasts as long as the page.
const memory = new Map<string, string>();

function browserStorage(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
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
  async removeAll(prefix: string): Promise<void> {
    const kept = browserStorage();
    for (const key of kept ? Object.keys(kept) : memory.keys()) {
      if (key.startsWith(prefix)) await storage.removeItem(key);
    }
  },
};
