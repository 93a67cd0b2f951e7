// What a browser doesn't keep, as its storage is blocked or full, lasts as long as the page.
const memory = new Map<string, string>();

function browserStorage(): Storage | null {
  try {
    return globalThis.localStorage ?? null;
  } catch {
    return null;
  }
}

const keysFrom = (prefix: string) =>
  [...Object.keys(browserStorage() ?? {}), ...memory.keys()].filter((key) =>
    key.startsWith(prefix),
  );

export const storage = {
  async getItem(key: string): Promise<string | null> {
    return memory.get(key) ?? browserStorage()?.getItem(key) ?? null;
  },
  async setItem(key: string, value: string): Promise<void> {
    const kept = browserStorage();
    memory.delete(key);
    try {
      if (kept) return kept.setItem(key, value);
    } catch {
      // The next visit must not take the former value for this one.
      kept?.removeItem(key);
    }
    memory.set(key, value);
  },
  async removeItem(key: string): Promise<void> {
    memory.delete(key);
    browserStorage()?.removeItem(key);
  },
  async getAll(prefix: string): Promise<string[]> {
    const values = await Promise.all(keysFrom(prefix).map(storage.getItem));
    return values.filter((value) => value !== null);
  },
  async removeAll(prefix: string): Promise<void> {
    for (const key of keysFrom(prefix)) await storage.removeItem(key);
  },
};
