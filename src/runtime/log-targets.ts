import { consoleTarget, type Entry, lineOf, type LogManager, type LogTarget } from './log.ts';

/** Characters of a line beside those of its entry. */
const frame = 24;
const lengthOf = ({ level, tag, message, exception = '' }: Entry) => frame + level.length + tag.length + message.length + exception.length;

/** The newest lines, as many as fit: what a player sends with a complaint. Only then are they written out. */
export class MemoryTarget implements LogTarget {
  #entries: Entry[] = [];
  #size = 0;

  constructor(private readonly capacity = 256 * 1024) {}

  write(entry: Entry): void {
    this.#entries.push(entry);
    this.#size += lengthOf(entry);
    while (this.#size > this.capacity) this.#size -= lengthOf(this.#entries.shift()!);
  }

  get text(): string {
    return this.#entries.map(lineOf).join('\n');
  }
}

/** What the start parameters say of the console. */
export interface LogWishes {
  /** Everything, or else `debug`: errors only. */
  readonly logs?: boolean;
  readonly debug?: boolean;
  readonly filter?: string | undefined;
}

/** Opens the outputs of a started client and gives the buffer with the newest lines. `host` is the phone's own log. */
export function setupTargets(manager: LogManager, { logs = false, debug = false, filter }: LogWishes, host?: LogTarget): MemoryTarget {
  const newest = new MemoryTarget();
  manager.addTarget('INFO', 'FATAL', newest);
  if (logs || debug) manager.addTarget(logs ? 'TRACE' : 'ERROR', 'FATAL', consoleTarget(filter));
  if (host) manager.addTarget('TRACE', 'FATAL', host);
  return newest;
}
