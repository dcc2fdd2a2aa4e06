export const LogLevel = { None: 0, Debug: 1, Info: 2, Warning: 3, Error: 4 } as const;
export type LogLevel = (typeof LogLevel)[keyof typeof LogLevel];

/** Whoever uses an SDK may hear its lines, and decides what to do with them. */
export interface LogHandler {
  log(level: LogLevel, message: string, ...extras: readonly unknown[]): void;
}

/** One for each SDK. Without a handler its lines are dropped. */
export function forwardedLog() {
  const at =
    (level: LogLevel) =>
    (message: string, ...extras: readonly unknown[]) =>
      log.handler?.log(level, message, ...extras);
  const log = {
    handler: undefined as LogHandler | undefined,
    debug: at(LogLevel.Debug),
    info: at(LogLevel.Info),
    warning: at(LogLevel.Warning),
    error: at(LogLevel.Error),
    /** Logs a failure on its way to the caller. */
    logged<E extends Error>(failure: E): E {
      log.error(failure.message);
      return failure;
    },
  };
  return log;
}
