import { maybe, must, num, reader, text } from '../record.ts';
import type { Call, IRequestConveyor } from '../server.ts';
import type { Status } from '../wallet.ts';

/** The server understood and said no. */
export class Refused extends Error {
  override name = 'Refused';
  constructor(
    readonly path: string,
    readonly status: number,
    readonly code: number,
    reason: string,
  ) {
    super(`${path} was refused with status ${status}, code ${code}: ${reason}`);
  }
}

interface Options {
  readonly config: Readonly<Record<string, unknown>>;
  /** Goes with every request: who asks. */
  readonly fields?: object;
  readonly hear?: (status: Status) => void;
}

const Envelope = {
  errorCode: num,
  errorDescription: text,
  userStatus: maybe({ balance: must(num), level: must(num), progress: num, changes: must(num) }),
};

export class Conveyor implements IRequestConveyor {
  constructor(private readonly options: Options) {}

  async send({ base, path, http, args }: Call): Promise<unknown> {
    const service = this.options.config[base];
    if (typeof service !== 'string') throw new Error(`The configuration has no address under "${base}", which ${path} needs.`);
    const fields = { ...this.options.fields, ...args };
    const address = new URL(path, service);
    if (http === 'GET')
      for (const [name, value] of Object.entries(fields))
        address.searchParams.set(name, typeof value === 'object' ? JSON.stringify(value) : String(value));
    const answer = await fetch(address, http === 'GET' ? {} : { method: http, body: JSON.stringify(fields) });
    const body = (await answer.json()) as { response?: unknown };
    const { errorCode, errorDescription, userStatus } = reader(Envelope)(body, path);
    if (userStatus) this.options.hear?.(userStatus);
    if (!answer.ok || errorCode) throw new Refused(path, answer.status, errorCode, errorDescription);
    return body.response;
  }
}
