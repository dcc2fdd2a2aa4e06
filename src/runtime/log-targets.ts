import { consoleTarget, type Entry, lineOf, type LogManager, type LogTarget } from './log.ts';

/** The newest lines, as many as fit: what a player sends with a complaint. */
export class MemoryTarget implements LogTarget {
  #lines: string[] = [];
  #size = 0;

  constructor(private readonly capacity = 256 * 1024) {}

  write(entry: Entry): void {
    const line = lineOf(entry);
    this.#lines.push(line);
    this.#size += line.length;
    while (this.#size > this.capacity) this.#size -= this.#lines.shift()!.length;
  }

  get text(): string {
    return this.#lines.join('\n');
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
