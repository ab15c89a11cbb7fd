// Loaded into programs that `npm start` or a test begins: they end when that asks, or was killed and could not ask.
// A signal would end them before they can save, on Windows.
const end = () => process.emit('SIGTERM') || process.exit()
// What was begun later may still need this program, and holds its input.
const endWhenUnused = () => process.stdin.once('end', end).resume()
process.once('disconnect', endWhenUnused)
// It may have gone before this was loaded.
if (process.connected === false) endWhenUnused()
process.on('message', (message) => {
  if (message !== 'END') return
  // Whoever chooses to stay is not asked again when the terminal has gone.
  process.off('disconnect', endWhenUnused)
  end()
})
process.channel?.unref()
// What they say then reaches nobody, which must not end them.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {})
// What they begin themselves would load it, too, and miss what it is sent while it starts.
process.execArgv.splice(process.execArgv.indexOf(import.meta.url) - 1, 2)
