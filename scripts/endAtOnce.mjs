// Loaded into npm while it installs packages. After Ctrl+C it would go on unseen for a while, and then undo what the
// next start has installed.
const endAtOnce = () => process.kill(process.pid, 'SIGKILL')
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, endAtOnce)
// Its start may be killed, too.
const { ppid } = process
setInterval(() => process.ppid === ppid || endAtOnce(), 200).unref()
