/**
 * The device's key-value store of texts. Where the browser refuses it (private windows, full disks),
 * the values live as long as the page.
 */
class DeviceStore {
  private readonly memory = new Map<string, string>();

  /** A missing key reads as an empty text. */
  get(key: string): string {
    if (this.memory.has(key)) return this.memory.get(key)!;
    try {
      return localStorage.getItem(key) ?? '';
    } catch {
      return '';
    }
  }

  set(key: string, value: string): void {
    try {
      localStorage.setItem(key, value);
      this.memory.delete(key);
    } catch {
      this.memory.set(key, value);
    }
  }

  remove(key: string): void {
    this.memory.delete(key);
    try {
      localStorage.removeItem(key);
    } catch {
      // The store is out of reach: nothing of ours is in it.
    }
  }
}

export const deviceStore = new DeviceStore();

/** The value behind a JSON text, or null where the text is empty or damaged. */
export function parseJson<T>(text: string): T | null {
  if (!text) return null;
  try {
    return JSON.parse(text) as T;
  } catch {
    return null;
  }
}
