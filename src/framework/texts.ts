import { Category, logger } from '../runtime/log.ts';
import type { ITextResolver } from '../runtime/words.ts';

const log = logger('TextResources', Category.RESOURCES);

/** The game's texts in one language. A season or an edition may put its own before them. */
export class TextResources implements ITextResolver {
  readonly #prefixes = [''];
  readonly #missed = new Set<string>();

  constructor(private readonly texts: Readonly<Record<string, string>>) {}

  /** From now on the text "-<prefix>-<key>" comes before that of the key. */
  enableOverride(prefix: string): void {
    this.#prefixes.unshift(`-${prefix}-`);
  }

  /** For texts of scenes, which may also stand there as they are. */
  find(key: string): string | undefined {
    for (const prefix of this.#prefixes) if (this.texts[prefix + key]) return this.texts[prefix + key];
    return undefined;
  }

  getString(key: string): string {
    const text = this.find(key);
    if (text === undefined && !this.#missed.has(key)) {
      this.#missed.add(key);
      log.warn(`No text for "${key}", so the player sees the key. It belongs into the texts.en.json beside the code that asks for it.`);
    }
    return text ?? key;
  }
}
