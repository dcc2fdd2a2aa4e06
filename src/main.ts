const { now } = (await (await fetch('/server/time')).json()) as { now: number };
document.body.textContent = `The harbour lights are on. It is ${new Date(now).toLocaleTimeString()}.`;
export {};
