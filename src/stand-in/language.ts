let spoken = 'en';

/** That of whoever asks just now: names and texts of the operators come in it. A request is served in one go. */
export const language = (): string => spoken;

export function speaking<T>(language: string, work: () => T): T {
  const before = spoken;
  spoken = language;
  try {
    return work();
  } finally {
    spoken = before;
  }
}
