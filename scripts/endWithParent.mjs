// Loaded into programs that `npm start` or a test begins: they end when that was killed and could not end them.
process.once('disconnect', () => process.kill(process.pid, 'SIGTERM'))
process.channel?.unref()
