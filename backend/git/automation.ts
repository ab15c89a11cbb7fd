import type { Id } from '../../contract/api/common.ts'
import { changeData } from '../base/change.ts'
import { Queues } from '../base/queues.ts'
import type { Services } from '../base/services.ts'
import { beginJob, failJob, nextJobId } from './jobs.ts'
import { lookForPushes } from './watcher.ts'

const PAUSE_MS = 5000

/** What goes on without any call: looking for pushes, and running the jobs one after the other. */
export class GitAutomation {
  readonly #services: Services
  readonly #runJob: (jobId: Id) => Promise<void>
  readonly #queues = new Queues()
  #timer: NodeJS.Timeout | undefined
  #hasEnded = false

  constructor(services: Services, runJob: (jobId: Id) => Promise<void>) {
    this.#services = services
    this.#runJob = runJob
  }

  /** Now and every few seconds. It also finds the jobs that the last process left. */
  async watch() {
    await this.look()
    void this.work()
    if (this.#hasEnded || this.#services.outside.gitRepositories === null) return
    this.#timer = setTimeout(() => void this.watch(), PAUSE_MS)
  }

  look(): Promise<void> {
    return this.#inTurn('watcher', () => lookForPushes(this.#services))
  }

  /** Until no job is left. */
  work(): Promise<void> {
    return this.#inTurn('jobs', async () => {
      const next = () => (this.#hasEnded ? undefined : nextJobId(this.#services.database.reader))
      for (let jobId = next(); jobId !== undefined; jobId = next()) await this.#run(jobId)
    })
  }

  /** Begins nothing further, and waits for what has begun. */
  async end() {
    this.#hasEnded = true
    clearTimeout(this.#timer)
    await Promise.all([this.look(), this.work()])
  }

  async #run(jobId: Id) {
    await changeData(this.#services, (change) => beginJob(change, jobId))
    if (this.#hasEnded) return
    try {
      await this.#runJob(jobId)
    } catch (error) {
      // Its process was ended: for its time or memory, or with the server, whose next start takes it up.
      if (!this.#hasEnded) await failJob(this.#services, jobId, error)
    }
  }

  #inTurn(name: 'watcher' | 'jobs', work: () => Promise<void>): Promise<void> {
    return this.#queues
      .run(name, async () => (this.#hasEnded ? undefined : work()))
      .catch((error) => this.#services.log(`Git ${name}`, error))
  }
}
