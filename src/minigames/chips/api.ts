import { request, topic } from '../../runtime/bus.ts';

/** What the server keeps for a player by machine: their casino chips, and values that other features store under a name. */
export const Chips = topic('GB.Chips', {
  /** Nothing, while the server holds none of them. */
  rawData: request<{ readonly names: readonly string[]; readonly machine: number }, Readonly<Record<string, unknown>> | undefined>(
    'GetRawDataByNativeName',
  ),
});
