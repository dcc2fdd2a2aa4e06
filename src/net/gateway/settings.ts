/*
 * Turns configuration into the settings of the realtime client, and supplies the observers that
 * log its troubles. `rqxClientSettings` reads the configuration once per call, and the reconnect
 * strategy that it returns keeps using those values. Whether the network is online is asked anew
 * at each decision.
 */
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, int, list, num, or, text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { INetwork } from '../network.ts';
import { type ConnectionObserver, NoNetwork, type VeltraneClientSettings } from '../realtime/client.ts';
import { TicketRefused } from '../realtime/endpoint.ts';
import { plainLog } from '../realtime/log.ts';
import type { DeliverySettings } from '../realtime/outbox.ts';
import { webSocketWhileThereIsOne } from '../realtime/transport.ts';

const log = logger('RqxConnectionObserver', Category.MESSAGING);

/**
 * The lists of retry delays are indexed by attempt, so their length also bounds how many attempts
 * get a delay.
 */
export const RqxConfig = config({
  'rqx:no_internet_check_delays_ms': or(list(int), [1000, 2000, 4000]),
  'rqx:reconnect_retry_delays_ms': or(list(int), [500, 1000, 2000, 5000]),
  'rqx:reconnect_retry_only_when_no_internet': flag,
  'rqx:switch_delay_ms': or(int, 100),
  'rqx:switch_retry_delays_ms': or(list(int), [500, 1000, 2000]),
  'rqx:transparent_pause_resume_handling': flag,
  'rqx:transparent_pause_resume_timeout': or(int, 30_000),
  'rqx:client_heartbeat_interval_ms': or(int, 10_000),
  'rqx:server_heartbeat_timeout_ms': or(int, 10_000),
  'rqx:heartbeat_check_ms': or(int, 100),
  'rqx:heartbeat_tolerance': or(num, 0.75),
  'rqx:http_timeout_ms': or(int, 10_000),
  'rqx:match_ticket_path': or(text, 'ticket'),
});

export const rqxConnectionObserver: ConnectionObserver = {
  reconnect: (reason, error) => log.warn(`Reconnect occured ${reason} -> ${error?.message ?? ''}`, error),
  reconnectFailed: (reason, error) => log.warn(`Reconnect failed ${reason} -> UNKNOWN, ${String(error)}`, error),
  errorOccurred: (kind, detail, error) => log.warn(`Error occured ${kind} -> ${detail}`, error),
};

const deliveryLog = logger('RqxDeliveryObserver', Category.MESSAGING);

export const rqxDelivery: DeliverySettings = {
  deliveryStrategyType: 'MULTIPLE',
  deliveryError: (kind, detail) => deliveryLog.warn(`Message Delivery Error ${kind} -> ${detail}`),
};

/**
 * The pause timeout counts only when pause handling is switched on; otherwise the grace is
 * infinite, whatever the timeout says.
 */
export function rqxClientSettings(host: Host): VeltraneClientSettings {
  const [set, network] = [host.get(RqxConfig), host.get(INetwork)];
  return {
    network,
    tries: [webSocketWhileThereIsOne],
    compressFrom: Infinity,
    heartbeat: { send: set['rqx:client_heartbeat_interval_ms'], receive: set['rqx:server_heartbeat_timeout_ms'] },
    heartbeatTolerance: set['rqx:heartbeat_tolerance'],
    heartbeatCheckInterval: set['rqx:heartbeat_check_ms'],
    heartbeatLossToleranceCount: 0,
    log: plainLog,
    noInternetCheckDelays: set['rqx:no_internet_check_delays_ms'],
    pauseGraceMs: set['rqx:transparent_pause_resume_handling'] ? set['rqx:transparent_pause_resume_timeout'] : Infinity,
    observer: rqxConnectionObserver,
    // Gives the delay before an attempt, counted from 0, or undefined when there is none. A
    // refused ticket comes first and so overrules every reason. For SWITCH with the values 100 and
    // [500, 1000, 2000], attempt 0 gives 100, attempt 3 gives 2000 and attempt 4 undefined.
    reconnectStrategy(reason, attempt, failure) {
      if (failure instanceof TicketRefused) return undefined;
      if (reason === 'SWITCH') return [set['rqx:switch_delay_ms'], ...set['rqx:switch_retry_delays_ms']][attempt];
      // A failure for want of a network counts as offline even if the network has come back by
      // now.
      const isOffline = failure instanceof NoNetwork || !network.isOnline;
      // Attempt 0 is exempt, so one immediate try is made even while online.
      if (attempt > 0 && set['rqx:reconnect_retry_only_when_no_internet'] && !isOffline) return undefined;
      // The leading 0 shifts the list by one: with [500, 1000, 2000, 5000], attempt 1 waits 500,
      // attempt 4 waits 5000, and attempt 5 gives undefined.
      return [0, ...set['rqx:reconnect_retry_delays_ms']][attempt];
    },
  };
}
