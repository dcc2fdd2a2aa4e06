/** The game's first page proves the chain: page, client, game server. */
async function main(): Promise<void> {
  const { now } = (await (await fetch('/server/time')).json()) as { now: number };
  document.body.textContent = `The harbour lights are on. It is ${new Date(now).toLocaleTimeString()}.`;
}

await main();
