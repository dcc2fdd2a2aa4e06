/** Fields that only this server sends, by their paths in an answer. The client must do without each of them. */
const extras = [
  'userStatus',
  'response.userStatus',
  'response.knowsGuid',
  'response.machine.combinations.amounts',
  'response.machine.activeFields',
  'response.machine.fieldsToSpin',
  ...['spinResult', 'lastSpinResult'].flatMap((result) => [`response.${result}.activeFields`, `response.${result}.fieldsToSpin`]),
];
/** The older machines get these from any server. */
const extrasOfMachineService = ['response.reelsToSpin', 'response.payTable'];

/** The answer as any other game server would give it. */
export function withoutExtras(json: string): string {
  const answer = JSON.parse(json);
  for (const path of answer.response?.machine ? [...extras, ...extrasOfMachineService] : extras) {
    const names = path.split('.');
    const last = names.pop()!;
    delete names.reduce((record, name) => record?.[name], answer)?.[last];
  }
  return JSON.stringify(answer);
}
