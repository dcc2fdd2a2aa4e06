import { DynamicAssetsServer, DynamicPropertiesServer } from '../../src/runtime/assets/dynamic-assets.ts';
import { FeaturesAvailabilityServer } from '../../src/features/features-availability/server.ts';
import { GameSettingsServer } from '../../src/runtime/server/game-settings.ts';
import { Features, FeatureServer } from '../../src/runtime/server/features.ts';
import type { Flag } from '../../src/runtime/server/flags.ts';
import type { Envelope } from '../../src/runtime/server/envelopes.ts';
import { int, maybe, type Of, reader } from '../../src/runtime/record.ts';
import { kindOf } from '../../src/machine/answer.ts';
import { openMachine } from '../../src/machine/server/stand-in.ts';
import { answerTo, type Player, statusOf } from '../../src/stand-in/player.ts';
import { type Route, standIn, type StandIn } from '../../src/stand-in/stand-in.ts';
import { type Door, doorsTo } from './accounts.ts';
import { Denied, type Fields, own } from './asking.ts';
import type { Push } from './realtime.ts';
import type { settings } from './settings.ts';
import type { Store } from './store.ts';

/** How the services wrap what they answer. */
const wraps: Record<Envelope, (payload: any) => object> = {
  COMMON: (data) => ({ data }),
  MAIN: (response) => ({ errorCode: 0, response }),
  SIMPLE: (payload) => payload,
  CLIENT_API: (data) => ({ data, service: { code: 0 } }),
  COUPON: (payload) => payload,
  COMPOSITE: (response) => ({ errorCode: 0, response }),
};

const Ask = { bet: int, choice: maybe(int) };

/** What the server answers, whatever the way on which a request came. */
export class Game {
  readonly #routes: StandIn;
  readonly #doors: Readonly<Record<string, Door>>;
  readonly #flags: Map<string | number, boolean>;
  /** Outcomes that somebody wants to see next, by player. */
  readonly wanted = new Map<number, string[]>();

  constructor(
    readonly store: Store,
    answers: StandIn,
    flags: readonly Flag[],
    private readonly operators: typeof settings,
  ) {
    this.#flags = new Map([...flags, ...operators.on].map((flag) => [flag, !operators.off.includes(flag)]));
    this.#doors = doorsTo(store);
    this.#routes = {
      ...answers,
      ...standIn(FeatureServer, {
        login: () => this.features,
        enabled: (_, { featureIds, segmentIds }) => ({
          featureIds: featureIds.filter(this.#isOn),
          segmentIds: segmentIds.filter(this.#isOn),
        }),
      }),
      ...standIn(FeaturesAvailabilityServer, { features: () => this.features }),
      ...standIn(DynamicAssetsServer, {
        read: (_, { ids }) => ({
          assets: ids.flatMap((id) => (Object.hasOwn(operators.assets, id) ? { id, items: operators.assets[id]! } : [])),
        }),
      }),
      ...standIn(DynamicPropertiesServer, {
        read: (_, { feature, ids }) => ({ contents: ids.map((id) => ({ id, items: own(operators.contents, `${feature}/${id}`) ?? [] })) }),
      }),
      ...standIn(GameSettingsServer, { read: (_, { key }) => ({ settings: own(operators.features, key) }) }),
    };
  }

  get features(): Of<typeof Features> {
    const on = [...this.#flags.keys()].filter(this.#isOn);
    return { featureIds: on.filter((flag) => typeof flag === 'string'), segmentIds: on.filter((flag) => typeof flag === 'number') };
  }

  /** The message that tells players what is on. */
  featuresNow = (): Push => ({ type: 'features.changed', payload: this.features, confirm: false });

  switch(flags: Readonly<Record<string, boolean>>): void {
    for (const [flag, isOn] of Object.entries(flags)) this.#flags.set(Number(flag) || flag, isOn);
  }

  /** The remote configuration: what the operators have set, and where the services are. */
  config(origin: string): object {
    const services = ['stage_data:messaging_server_path', ...Object.keys({ ...this.#doors, ...this.#routes })];
    const addresses = services.map((route) => route.slice('stage_data:'.length).split('/')[0]!);
    const { client, ...sections } = this.operators.config;
    return {
      ...sections,
      client: {
        CDN_HOSTS: [`${origin}/server/mirabond/`],
        EVENT_STREAMING_SERVICE_URL: `${origin}/server/events`,
        EVENT_STREAMING_CONTENT_TYPE: 'json',
        ...client,
      },
      stage_data: {
        ...Object.fromEntries(addresses.map((service) => [service, `${origin}/server/${service}/`])),
        client_versions_server_path: `${origin}/server/mirabond/qp_crossplatform/config/`,
      },
    };
  }

  async answer(path: string, fields: Fields): Promise<string> {
    const door = own(this.#doors, `stage_data:${path}`);
    if (door) return JSON.stringify(wraps[door.envelope ?? 'COMMON'](door(fields)));

    const player = this.playerOf(fields);
    const [, machine, route = ''] = /^main_server_path\/(\d+)\/(.+)$/.exec(path) ?? [];
    const work = machine ? await this.#machine(Number(machine), route, player) : own(this.#routes, `stage_data:${path}`);
    if (!work) throw new Denied(404, `There is no ${path} here.`);
    const id = fields['guid'] === undefined ? undefined : `${path} ${fields['guid']}`;
    const wrap = wraps[work.envelope ?? 'COMMON'];
    const serve = (record: Player) => ({ ...wrap(work(record, fields)), userStatus: statusOf(record) });
    return this.change(player, path, serve, id);
  }

  /** Whatever changes a player goes through here. */
  async change(player: number, what: string, work: (record: Player) => unknown, id?: string): Promise<string> {
    const answer = answerTo(this.store.row(player), work, what, id);
    await this.store.saved(player);
    return answer;
  }

  playerOf(fields: Fields): number {
    const player = this.store.people.playerIn(String(fields['sessionId'] ?? fields['session_id']));
    if (player === undefined) throw new Denied(401, 'This session is unknown.');
    return player;
  }

  readonly #isOn = (flag: string | number) => this.#flags.get(flag) === true;

  async #machine(id: number, route: string, player: number): Promise<Route> {
    const play = await openMachine(id);
    const work = (record: Player, fields: unknown) => {
      const ask = reader(Ask)(fields, route);
      const outcome = route === 'startGame' || kindOf(route) === 'bonus' ? undefined : this.wanted.get(player)?.shift();
      return play(record, { route, bet: ask.bet, ...(ask.choice !== undefined && { choice: ask.choice }) }, outcome);
    };
    return Object.assign(work, { envelope: 'MAIN' } as const);
  }
}
