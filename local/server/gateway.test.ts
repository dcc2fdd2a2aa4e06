import { isDeepStrictEqual } from 'node:util';
import { expect, test, vi } from 'vitest';
import { RqxService } from '../../src/net/gateway/service.ts';
import { IGameSession } from '../../src/net/session.ts';
import { int } from '../../src/runtime/record.ts';
import { message } from '../../src/runtime/server.ts';
import { hears } from '../../src/stand-in/events.ts';
import { groups } from '../../src/stand-in/groups.ts';
import { hearsInRoom, RoomEntered, RoomLeft } from '../../src/stand-in/rooms.ts';
import { Headless } from './headless.ts';
import { testServer } from './testkit.ts';

const { server, control } = await testServer();

async function visitor(room: string, settings = {}) {
  const session = await new Headless(server.address).play({}, settings);
  const gateway = new RqxService(session);
  const [steps, events]: [number[], string[]] = [[], []];
  gateway.subscribe(session, 'move', { step: int }, ({ step }) => steps.push(step));
  for (const name of ['connectionInterrupted', 'connectionResumed', 'connectionLost', 'disconnected'] as const)
    session.on(gateway[name], () => void events.push(name));
  await gateway.connect({ room });
  return { session, gateway, steps, events };
}

test.each(['migrate', 'cut'] as const)(
  'those in one room hear each move once and in order across a %s, and nobody else does',
  async (mishap) => {
    const [ann, bo, cy] = await Promise.all([visitor(mishap), visitor(mishap), visitor('elsewhere')]);
    await Promise.all([bo, cy].map(({ gateway }) => gateway.send('hello', {}))); // by then the server knows that they listen
    await ann.gateway.send('move', { step: 1 });
    await expect.poll(() => bo.steps).toEqual([1]);

    const client = vi.spyOn(WebSocket.prototype, 'send').mockImplementationOnce(function (this: WebSocket, bytes) {
      void control[mishap]().then(() => this.readyState === this.OPEN && this.send(bytes)); // the move is overtaken by the mishap
    });
    const isSent = await ann.gateway.send('move', { step: 2 });
    client.mockRestore();
    await ann.gateway.send('move', { step: 3 });

    await expect.poll(() => bo.steps).toEqual([1, 2, 3]);
    expect([isSent, ann.steps, cy.steps, ann.events]).toEqual([true, [], [], ['connectionInterrupted', 'connectionResumed']]);
    for (const { session } of [ann, bo, cy]) session.end();
  },
);

const Walked = message('hall.walked', { userId: int, to: int });
const halls = groups('test hall');
hears(RoomEntered, (player, { matching }) => {
  if (isDeepStrictEqual(matching, { room: 'hall of people' })) halls.join(halls.find('hall') ?? halls.open({}, [player], 'hall'), player);
});
hears(RoomLeft, (player) => {
  const hall = halls.of(player);
  if (!hall) return;
  halls.tell(hall, Walked, { userId: player.id, to: -1 }, { inRoom: true });
  halls.leave(hall, player);
});
hearsInRoom('hall.walk', { to: int }, (player, { to }) =>
  halls.tell(halls.of(player)!, Walked, { userId: player.id, to }, { inRoom: true }),
);

test('the server keeps a room: it hears each step, tells all who are there, and sees who leaves', async () => {
  const people = await Promise.all([visitor('hall of people'), visitor('hall of people')]);
  const [ann, bo] = people as [(typeof people)[0], (typeof people)[0]];
  const ids = people.map(({ session }) => Number(session.get(IGameSession).userId));
  const seen = people.map(({ gateway, session }) => {
    const steps: [number, number][] = [];
    gateway.subscribe(session, Walked.type, { userId: int, to: int }, ({ userId, to }) => steps.push([ids.indexOf(userId), to]));
    return steps;
  });
  await ann.gateway.send('hall.walk', { to: 5 });
  await expect.poll(() => seen).toEqual([[[0, 5]], [[0, 5]]]);
  await ann.gateway.disconnect();
  await expect
    .poll(() => seen[1])
    .toEqual([
      [0, 5],
      [0, -1],
    ]);
  for (const { session } of [ann, bo]) session.end();
});

test('the ticket is asked for with the session, and after the goodbye nothing is sent', async () => {
  const { session, gateway, events } = await visitor('hall');
  const { userId, sessionId } = session.get(IGameSession);
  expect((await control.seen('rqx_matching_path/ticket/')).at(-1)!.fields).toEqual({ userId, sessionId });
  await gateway.disconnect();
  await gateway.disconnect();
  expect([await gateway.send('move', { step: 1 }), gateway.state, events]).toEqual([false, 'DISCONNECTED', ['disconnected']]);
  session.end();
});

test('when no retry helps, the connection is lost, and another one can be made', async () => {
  const { session, gateway, events } = await visitor('hall', { 'rqx:reconnect_retry_delays_ms': [1] });
  await control.webSocket(false);
  await control.cut();
  await expect.poll(() => events).toEqual(['connectionInterrupted', 'connectionLost']);
  await control.webSocket(true);
  await gateway.connect({ room: 'hall' });
  expect(await gateway.send('move', { step: 1 })).toBe(true);
  session.end();
});
