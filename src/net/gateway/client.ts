import type { Host } from '../../runtime/host.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { anything, inText, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';
import { Signal } from '../../runtime/signal.ts';
import { VeltraneClient } from '../realtime/client.ts';
import type { RealtimeMessage } from '../realtime/connection.ts';
import { type Endpoint, Match } from '../realtime/endpoint.ts';
import { Outbox } from '../realtime/outbox.ts';
import { Recent } from '../realtime/recent.ts';
import { rqxClientSettings, RqxConfig, rqxConnectionObserver, rqxDelivery } from './settings.ts';

const log = logger('RqxClient', Category.MESSAGING);

/** Marks what the gateway and its client say to each other; the body is the value. */
const controlHeader = 'Rqx-Control';

const endpointOf = (match: Of<typeof Match>): Endpoint => ({ ...match, authPath: '/auth' });

/** The session gets a ticket, and the ticket a place in a game that fits the arguments. */
async function matchGame(host: Host, matching: object): Promise<Endpoint> {
  const { 'rqx:match_ticket_path': ticketPath, 'rqx:http_timeout_ms': timeoutMs } = host.get(RqxConfig);
  const MatchingApi = server(
    'stage_data:rqx_matching_path',
    {
      ticket: get(`${ticketPath}/`, {}, { ticket: must(text) }, { timeoutMs, withoutCache: true }),
      match: post('match', { ticket: text, matching: anything }, Match, { timeoutMs, isRepeatable: true }),
    },
    'SIMPLE',
  );
  try {
    const { ticket } = await host.ask(MatchingApi.ticket);
    return endpointOf(await host.ask(MatchingApi.match, { ticket, matching }));
  } catch (error) {
    if (!host.ended) logger('NullMatchingApiObserver', Category.MESSAGING).error(`Error occurred MATCH_FAILED -> ${String(error)}`, error);
    throw error;
  }
}

/**
 * One stay in a game of the messaging gateway. The gateway may move it to another server meanwhile:
 *
 *   MIGRATION_START ─▶ hold what is sent, accept ─▶ MIGRATION_REJECT of what was under way ─▶ MIGRATION_FINISH ─▶ switch, send again
 *                                                                                        └─ none in time ─▶ stay, send again
 */
export class RqxClient {
  /** Its events tell of the connection. */
  readonly link: VeltraneClient;
  /** Without the gateway's own talk, and each once. */
  readonly received = new Signal<RealtimeMessage>();
  readonly #outbox: Outbox;
  readonly #known = new Recent(100);
  #isUsed = false;

  constructor(private readonly host: Host) {
    this.#outbox = new Outbox(host, rqxDelivery);
    this.link = new VeltraneClient(host, rqxClientSettings(host), this.#outbox);
    host.on(this.link.received, (message) => this.#hear(message));
  }

  get sessionId(): string | undefined {
    return this.link.sessionId;
  }

  /** Gives the destination. */
  async connect(matching: object): Promise<string> {
    if (this.#isUsed) throw new Error('Cannot start a connection that is not in the Initial state.');
    this.#isUsed = true;
    return this.link.connect(await matchGame(this.host, matching));
  }

  /** Done when the gateway has it. */
  send(sender: Life, message: RealtimeMessage): Promise<void> {
    return this.#outbox.send(sender, message);
  }

  #hear({ headers, body }: RealtimeMessage): void {
    const [id, kind] = [headers['message-id']!, headers[controlHeader]];
    if (kind !== undefined) this.#handleV1Migration(kind, body);
    else if (this.#known.add(id)) this.received.emit({ headers: { ...headers, 'Rqx-Message-Id': id }, body });
  }

  #handleV1Migration(kind: string, value: string): void {
    if (kind === 'MIGRATION_START') {
      log.info(`Received ${kind}: ${value}`);
      this.#accept(value);
    } else if (kind === 'MIGRATION_REJECT') {
      log.info(`Message [id='${value}'] should be rejected due to started migration`);
      this.#outbox.reject(value);
    } else if (kind === 'MIGRATION_FINISH') {
      const match = inText(Match)(value, kind);
      log.info(`Received ${kind}: ${match.address}`); // the rest is a ticket
      this.link.switchTo(endpointOf(match));
    } else log.error(`Unknown control message '${kind}:${value}'.`);
  }

  #accept(migration: string): void {
    try {
      this.link.sendPassThrough({ headers: { [controlHeader]: 'MIGRATION_ACCEPT' }, body: migration });
      this.#outbox.hold(this.host.get(RqxConfig)['rqx:http_timeout_ms']); // as long as the gateway may take for any answer
    } catch (error) {
      const failure = "Send of accept migration message failed, migration wasn't finished";
      log.error(failure, error);
      rqxConnectionObserver.errorOccurred('PROTOCOL_ERROR_OCCURRED', failure, error);
      this.link.errorOccurred.emit(error);
    }
  }
}
