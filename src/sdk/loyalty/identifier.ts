/** A random identifier of version 4. The time is mixed in, for devices whose chance is poor. */
export function UUID(): string {
  let time = Date.now();
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'.replace(/[xy]/g, (place) => {
    const digit = Math.floor((time + 16 * Math.random()) % 16);
    time = Math.floor(time / 16);
    return (place === 'x' ? digit : 8 + (digit % 4)).toString(16);
  });
}
