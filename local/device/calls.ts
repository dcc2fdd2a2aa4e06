/** Functions on the other side of a channel. Calls keep their order and have no answer, so that nobody ever waits. */
type Functions = { readonly [name: string]: (...args: any[]) => void };

interface Channel {
  postMessage(message: unknown, transfer: Transferable[]): void;
  addEventListener(type: 'message', listener: (message: MessageEvent<Call>) => void): void;
}
interface Call {
  readonly name: string;
  readonly args: readonly unknown[];
}

const { OffscreenCanvas, VideoFrame } = globalThis;
const isMoved = (value: unknown): value is Transferable => value instanceof OffscreenCanvas || value instanceof VideoFrame;

/** `own` finds what the other side calls; what this side may call there comes back. */
export function link<Theirs extends object>(channel: Channel, own: (name: string) => Functions[string] | undefined): Theirs {
  channel.addEventListener('message', ({ data: { name, args } }) => own(name)?.(...args));
  const post = channel.postMessage.bind(channel);
  return new Proxy({} as Theirs, {
    get:
      (_, name) =>
      (...args: unknown[]) =>
        post({ name, args }, args.filter(isMoved)),
  });
}
