/** The log that client and machine keep in the same form, so that the support can read both in one list. */
export type SdkLevel = 'DEBUG' | 'WARN' | 'ERROR' | 'FATAL';

export interface SdkEntry {
  /** Milliseconds since the epoch. */
  readonly timestamp: number;
  readonly level: SdkLevel;
  readonly message: string;
  readonly tag: string;
}

/** Older entries go, or a machine that stays open all day would fill the memory. */
const mostKept = 2000;

class LogStorage {
  #entries: SdkEntry[] = [];

  get entries(): readonly SdkEntry[] {
    return this.#entries;
  }
  add(entry: SdkEntry): void {
    this.#entries.push(entry);
    if (this.#entries.length > mostKept) this.#entries.shift();
  }
  clear(): void {
    this.#entries = [];
  }
}

const storages = new Map<string, LogStorage>();
/** The storage with this name, made when first asked for. */
function logStorage(name: string): LogStorage {
  const storage = storages.get(name) ?? new LogStorage();
  storages.set(name, storage);
  return storage;
}

const storageName = 'SDK';
const printers = { DEBUG: 'log', WARN: 'warn', ERROR: 'error', FATAL: 'error' } as const;

export class SdkLog {
  /** Prints every line to the console as well. */
  static isPrinted = false;

  constructor(readonly tag: string) {}

  debug = this.#at('DEBUG');
  warn = this.#at('WARN');
  error = this.#at('ERROR');
  fatal = this.#at('FATAL');

  #at(level: SdkLevel) {
    return (...parts: unknown[]): void => {
      logStorage(storageName).add({ timestamp: Date.now(), level, message: parts.join(','), tag: this.tag });
      if (SdkLog.isPrinted) console[printers[level]](...parts);
    };
  }

  static get entries(): readonly SdkEntry[] {
    return logStorage(storageName).entries;
  }
  static clear(): void {
    logStorage(storageName).clear();
  }
  /** The next line begins a new storage. */
  static cleanup(): void {
    storages.get(storageName)?.clear();
    storages.delete(storageName);
  }
}
