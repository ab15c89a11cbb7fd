import { existsSync } from 'node:fs'
import { setTimeout as wait } from 'node:timers/promises'

// Named by a run that builds while its first tests are on their way.
const mark = process.env.QUORVANE_BUILT_MARK
while (mark && !existsSync(mark)) await wait(100)
