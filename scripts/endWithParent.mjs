// Loaded into programs that `npm start` begins: they end when it was killed and could not end them.
process.once('disconnect', () => process.kill(process.pid, 'SIGTERM'))
process.channel?.unref()
