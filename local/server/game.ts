import { kindAsked } from '../../src/machine/answer.ts';
import type { Wanted } from '../../src/machine/stand-in/rulebook.ts';
import { openMachine } from '../../src/machines/rulebooks.ts';
import { clock } from '../../src/runtime/clock.ts';
import { int, reader, text } from '../../src/runtime/record.ts';
import type { Envelope } from '../../src/runtime/server/envelopes.ts';
import { FeaturesChanged } from '../../src/runtime/server/features.ts';
import { segments } from '../../src/runtime/server/flags.ts';
import { askedBy } from '../../src/stand-in/asker.ts';
import { featuresOf, flagsStandIn, mustHave } from '../../src/stand-in/flags.ts';
import { operated, operatorsStandIn } from '../../src/stand-in/operators.ts';
import { shared } from '../../src/stand-in/people.ts';
import { type Player, statusOf } from '../../src/stand-in/player.ts';
import { Refusal } from '../../src/stand-in/refusal.ts';
import type { Route } from '../../src/stand-in/stand-in.ts';
import { everybody, type Push } from '../../src/stand-in/storage.ts';
import { mannersAsked, strangely } from '../../src/stand-in/stranger.ts';
import { answerTo } from '../../src/stand-in/transaction.ts';
import { loginRoutes } from './accounts.ts';
import { withoutExtras } from './extras.ts';
import type { PublicRoute } from './public-route.ts';
import { Denied, type Fields, refusal } from './request.ts';
import { folderOf, Routes } from './routes.ts';
import type { Store } from './store.ts';

/** How the services wrap what they answer. */
const wraps: Record<Envelope, (payload: any) => object> = {
  COMMON: (data) => ({ data }),
  MAIN: (response) => ({ errorCode: 0, response }),
  SIMPLE: (payload) => (Array.isArray(payload) ? [...payload] : typeof payload === 'object' ? { ...payload } : Object(payload)),
  CLIENT_API: (data) => ({ data, service: { code: 0 } }),
  COUPON: (payload) => ({ ...payload }),
  COMPOSITE: (response) => ({ errorCode: 0, response }),
};

const readAsk = reader({ bet: int, token: text, choice: int });
const textsIn = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).filter((field): field is [string, string] => typeof field[1] === 'string'));
const sessionIn = (fields: Fields) => text(fields['sessionId'] ?? fields['session_id'], 'sessionId');
const longestGuid = 100;
const stubs = 'stage_data:game_api_stubs_path';
/** A machine, or a pack of stubs in its place: every spin of pack 3 brings the machine's outcome number 3. */
const machinePath = /^(?:(?:main_server|gateway_service|maas_service)_path|game_api_stubs_path\/(\d+))\/([1-9]\d*)\/(.+)$/;

interface Work {
  (player: Player, fields: Fields): unknown;
  readonly envelope?: Envelope | undefined;
}

/** Saved, so that time does not jump back when the server starts again. */
const time = shared('time', () => ({ skipped: 0 }));

/** What the server answers, whatever the way on which a request came. */
export class Game {
  readonly #routes: Routes;
  readonly #publicRoutes: ReadonlyMap<string, PublicRoute>;
  /** By their paths, from their first request on. */
  readonly #machines = new Map<string, Work>();
  /** The configuration keys of all services. */
  readonly #bases: ReadonlySet<string>;
  /** Outcomes that somebody wants to see next, by player. */
  readonly wanted = new Map<number, Wanted[]>();
  sendsExtras = true;
  /** How it answers, if not as itself. */
  manners = mannersAsked();

  constructor(
    readonly store: Store,
    ofFeatures: readonly Route[],
  ) {
    const routes = [...ofFeatures, ...Object.values({ ...flagsStandIn, ...operatorsStandIn })];
    const publicRoutes = Object.entries(loginRoutes(store));
    this.#routes = new Routes(routes);
    this.#publicRoutes = new Map(publicRoutes.map(([path, publicRoute]) => [folderOf(path).replace('//', '/'), publicRoute]));
    const bases = [...routes.map(({ base }) => base), ...publicRoutes.map(([path]) => path.split('/')[0]!)];
    this.#bases = new Set(['stage_data:messaging_server_path', 'stage_data:rqx_matching_path', stubs, ...bases]);
    clock.skipped = this.look(everybody, time).skipped;
  }

  /** The message that tells a player what is on. */
  featuresNow = (player: number): Push => ({ type: FeaturesChanged.type, payload: this.look(player, featuresOf), confirm: false });

  /** Moves the clock of the whole server. */
  async skip(ms: number): Promise<void> {
    await this.change(everybody, 'skip', () => (clock.skipped = time().skipped += ms));
  }

  /** The remote configuration: what the operators have set, and where the services are. */
  config(origin: string, ofPartners: Readonly<Record<string, Record<string, string>>> = {}): object {
    const at = (folder: string) => `${origin}/server/${folder}/`;
    const page = (name: string) => `${at('pages')}${name}`;
    const sections: Record<string, Record<string, unknown>> = {
      cdn: { hosts: [at('mirabond')] },
      event_streaming: { service_url: `${origin}/server/events`, content_type: 'json' },
      stage_data: {
        fb_mobile_exchange_token_path: at('facebook'),
        client_versions_server_path: at('mirabond/qp_crossplatform/config'),
        customer_support_form: page('support.html'),
      },
      facebook: { graph_url: at('facebook') },
      external_payments: { checkout_url: page('checkout.html') },
      links: {
        terms_of_service: page('terms.html'),
        privacy_policy: page('privacy.html'),
        rewards_terms: page('terms.html'),
        payment_terms: page('terms.html'),
        responsible_gaming: page('responsible.html'),
        mirabond_site: page('maker.html'),
        inner_circle_benefits: page('inner-circle.html'),
        invite: `${origin}/`,
      },
      redirector: { redirect_url: `${origin}/` },
      age_consent: { persona_verify_url: page('verify') },
      ...ofPartners,
    };
    for (const base of this.#bases) {
      const [section = '', key = ''] = base.split(':');
      (sections[section] ??= {})[key] ??= at(folderOf(base));
    }
    for (const [section, values] of Object.entries(operated.config)) sections[section] = { ...sections[section], ...values };
    return sections;
  }

  async answer(path: string, fields: Fields, http = 'POST'): Promise<string> {
    const publicRoute = this.#publicRoutes.get(path);
    if (publicRoute) return JSON.stringify(wraps[publicRoute.envelope ?? 'COMMON'](publicRoute(fields)));

    const id = this.playerOf(fields);
    const machine = this.#machines.get(path);
    const [work, inPath] = machine ? [machine] : (this.#routes.find(path, http) ?? [await this.#openMachine(path)]);
    const asked = inPath ? { ...fields, ...inPath } : fields;
    const guid = text(fields['guid'], 'guid');
    if (guid.length > longestGuid) throw new Denied(400, `A guid may have ${longestGuid} letters.`);
    const wrap = wraps[work.envelope ?? 'COMMON'];
    const session = sessionIn(fields);
    const asker = { session, language: this.store.people.languageIn(session) };
    const answer = (player: Player) => Object.assign(wrap(askedBy(asker, () => work(player, asked))), { userStatus: statusOf(player) });
    try {
      const json = await this.change(id, path, answer, guid ? `${path} ${guid}` : undefined);
      const answered = this.sendsExtras ? json : withoutExtras(json);
      return this.manners.length > 0 ? JSON.stringify(strangely(JSON.parse(answered), this.manners)) : answered;
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      return refusal(error.code, error.message, wrap(error.payload));
    }
  }

  /** Whatever changes a player goes through here. */
  async change(player: number, what: string, work: (player: Player) => unknown, id?: string): Promise<string> {
    const answer = answerTo(this.#rowOf(player), work, what, id);
    await this.store.saved();
    return answer;
  }

  playerOf(fields: Fields): number {
    const player = this.store.people.playerIn(sessionIn(fields));
    if (player === undefined) throw new Denied(401, 'This session is unknown.');
    return player;
  }

  /** For what need not wait until it is saved. */
  look<T>(player: number, read: (player: Player) => T): T {
    return JSON.parse(answerTo(this.#rowOf(player), read, 'look')) as T;
  }

  #rowOf(player: number) {
    const row = this.store.row(player);
    if (!row) throw new Denied(404, `There is no player ${player}.`);
    return row;
  }

  async #openMachine(path: string): Promise<Work> {
    const [, pack, machine, route] = machinePath.exec(path) ?? [];
    if (!route) throw new Denied(404, `There is no ${path} here.`);
    const play = await openMachine(Number(machine));
    const turnsReels = kindAsked(route) !== 'bonus';
    const ofPack = pack && route === 'spin' ? Number(pack) : undefined; // what a spin leads to is played as ever, or it would never end
    const work = (player: Player, fields: Fields) => {
      if (pack) mustHave(player, segments.SCF);
      const wanted = this.wanted.get(player.id) ?? [];
      const isDue = turnsReels && (route === 'spin' || typeof wanted[0] !== 'number'); // free spins can't deal all that the machine has
      const outcome = (isDue ? wanted.shift() : undefined) ?? ofPack;
      const answer = play(player, { route, ...readAsk(fields, route), args: textsIn(fields) }, outcome);
      this.#machines.set(path, work); // now that the machine has known it
      return answer;
    };
    work.envelope = 'MAIN' as const;
    return work;
  }
}
