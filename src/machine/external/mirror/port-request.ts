/** One end of a connection to another context: a worker, the worker's own global object, or a message port. */
export interface Port {
  postMessage(message: unknown, transfer: Transferable[]): void;
  addEventListener(type: 'message', listener: (event: MessageEvent) => void): void;
  removeEventListener(type: 'message', listener: (event: MessageEvent) => void): void;
  /** Message ports begin to listen only then. */
  start?(): void;
}

const newRequestId = () => Array.from({ length: 4 }, () => Math.floor(Math.random() * Number.MAX_SAFE_INTEGER).toString(16)).join('-');

/** Asks the other context. Answers carry the request's id, so that many may be under way at once. */
export function requestOverPort(port: Port, payload: object, transferables: Transferable[] = []): Promise<unknown> {
  const id = newRequestId();
  return new Promise((resolve) => {
    const listener = ({ data }: MessageEvent) => {
      if ((data as { id?: unknown } | null)?.id !== id) return;
      port.removeEventListener('message', listener);
      resolve(data);
    };
    port.addEventListener('message', listener);
    port.start?.();
    port.postMessage({ ...payload, id }, transferables);
  });
}
