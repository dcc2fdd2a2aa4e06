import { DynamicAssetsServer, DynamicPropertiesServer } from '../../src/runtime/assets/dynamic-assets.ts';
import { FeaturesAvailabilityServer } from '../../src/features/app/features-availability/server.ts';
import { GameSettingsServer } from '../../src/runtime/server/game-settings.ts';
import { Features, FeatureServer } from '../../src/runtime/server/features.ts';
import type { Flag } from '../../src/runtime/server/flags.ts';
import type { Envelope } from '../../src/runtime/server/envelopes.ts';
import { int, maybe, type Of, reader } from '../../src/runtime/record.ts';
import { kindOf } from '../../src/machine/answer.ts';
import { openMachine } from '../../src/machine/server/stand-in.ts';
import { answerTo, type Player, statusOf } from '../../src/stand-in/player.ts';
import { standIn, type StandIn } from '../../src/stand-in/stand-in.ts';
import { type Door, doorsTo } from './accounts.ts';
import { Denied, type Fields, own } from './request.ts';
import type { Push } from './realtime.ts';
import type { settings } from './settings.ts';
import type { Store } from './store.ts';

/** How the services wrap what they answer. */
const wraps: Record<Envelope, (payload: any) => object> = {
  COMMON: (data) => ({ data }),
  MAIN: (response) => ({ errorCode: 0, response }),
  SIMPLE: (payload) => ({ ...payload }),
  CLIENT_API: (data) => ({ data, service: { code: 0 } }),
  COUPON: (payload) => ({ ...payload }),
  COMPOSITE: (response) => ({ errorCode: 0, response }),
};

const readAsk = reader({ bet: int, choice: maybe(int) });

interface Work {
  (record: Player, fields: Fields, player: number): unknown;
  readonly envelope?: Envelope | undefined;
}
const byPath = <T>(table: Readonly<Record<string, T>>) =>
  new Map(Object.entries(table).map(([route, answer]) => [route.replace('stage_data:', '').replace('//', '/'), answer]));

/** What the server answers, whatever the way on which a request came. */
export class Game {
  /** By their paths; those of machines from their first request on. */
  readonly #routes: Map<string, Work>;
  readonly #doors: ReadonlyMap<string, Door>;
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
    this.#doors = byPath(doorsTo(store));
    this.#routes = byPath<Work>({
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
    });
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
    const addresses = ['messaging_server_path', ...this.#doors.keys(), ...this.#routes.keys()].map((path) => path.split('/')[0]!);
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
        fb_mobile_exchange_token_path: `${origin}/server/facebook/`,
        client_versions_server_path: `${origin}/server/mirabond/qp_crossplatform/config/`,
      },
    };
  }

  async answer(path: string, fields: Fields): Promise<string> {
    const door = this.#doors.get(path);
    if (door) return JSON.stringify(wraps[door.envelope ?? 'COMMON'](door(fields)));

    const player = this.playerOf(fields);
    const work = this.#routes.get(path) ?? (await this.#openMachine(path));
    const id = fields['guid'] === undefined ? undefined : `${path} ${fields['guid']}`;
    const wrap = wraps[work.envelope ?? 'COMMON'];
    return this.change(player, path, (record) => Object.assign(wrap(work(record, fields, player)), { userStatus: statusOf(record) }), id);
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

  async #openMachine(path: string): Promise<Work> {
    const [, machine, route] = /^main_server_path\/(\d+)\/(.+)$/.exec(path) ?? [];
    if (!route) throw new Denied(404, `There is no ${path} here.`);
    const play = await openMachine(Number(machine));
    const turnsReels = route !== 'startGame' && kindOf(route) !== 'bonus';
    const work = (record: Player, fields: Fields, player: number) => {
      const { bet, choice } = readAsk(fields, route);
      const outcome = turnsReels ? this.wanted.get(player)?.shift() : undefined;
      const answer = play(record, choice === undefined ? { route, bet } : { route, bet, choice }, outcome);
      this.#routes.set(path, work); // now that the machine has known it
      return answer;
    };
    work.envelope = 'MAIN' as const;
    return work;
  }
}
