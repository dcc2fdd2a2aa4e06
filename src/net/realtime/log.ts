import { Category, logger, type LogLevel } from '../../runtime/log.ts';

/** Where a realtime client and its connections write; `name` is who of them does. */
export type RealtimeLog = (level: LogLevel, name: string, message: string, error?: unknown) => void;

/** Each under its own tag. */
export const plainLog: RealtimeLog = (level, name, message, error) =>
  logger(name, Category.MESSAGING | Category.NETWORK).log(level, message, error);

const sink = logger('Veltrane');

/** All under one tag, by which the operators can ask for the lines of the whole link. */
export const veltraneLogSink =
  (scope: string): RealtimeLog =>
  (level, name, message, error) =>
    sink.log(level, `${scope}.${name} ${message}`, error);
