interface Asker {
  /** Names and texts of the operators come in it. */
  readonly language: string;
  /** That of the device on which they ask. */
  readonly session?: string;
}
const nobody: Asker = { language: 'en' };
let current = nobody;

/** Whoever asks just now. A request is served in one go. */
export const asker = (): Asker => current;

export function askedBy<T>(asker: Asker, work: () => T): T {
  current = asker;
  try {
    return work();
  } finally {
    current = nobody;
  }
}
