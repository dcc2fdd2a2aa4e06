/** A process that loads this first ends when the one that started it has ended, however that happened. */
const end = () => process.exit();
process.once('disconnect', end);
process.channel?.unref(); // nothing stays only to listen for it
if (process.connected === false) end(); // it was quicker
