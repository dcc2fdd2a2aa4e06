import { host } from '../api.ts';

/** Texts that the app keeps from one start to the next. */
export class Storage {
  /** Nothing when a write may have changed them. */
  #keys: readonly string[] | undefined;

  getItem(key: string): string | null {
    return host.__storageGet(String(key)) ?? null;
  }
  setItem(key: string, value: unknown): void {
    this.#keys = undefined;
    host.__storagePut(String(key), String(value));
  }
  removeItem(key: string): void {
    this.#keys = undefined;
    host.__storageDelete(String(key));
  }
  clear(): void {
    this.#keys = undefined;
    host.__storageClear();
  }
  key(index: number): string | null {
    return this.#all[index] ?? null;
  }
  get length(): number {
    return this.#all.length;
  }

  get #all(): readonly string[] {
    return (this.#keys ??= host.__storageGetAllKeys());
  }
}

/** Texts that stay with the player's account on the device. */
export class AccountKeyValueStorage {
  set(key: string, value: string): void {
    host.__setKeyValueToAccountStorage(key, value);
  }
  get<T>(key: string, otherwise: T): string | T {
    return host.__getKeyValueFromAccountStorage(key, otherwise);
  }
}
