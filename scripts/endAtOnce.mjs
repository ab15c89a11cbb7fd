// Loaded into npm while it installs packages. After Ctrl+C it would go on unseen for a while, and then undo what the
// next start has installed.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
  process.on(signal, () => process.kill(process.pid, 'SIGKILL'))
}
