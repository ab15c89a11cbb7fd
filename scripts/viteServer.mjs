import { parentPort } from 'node:worker_threads'
import { createServer } from 'vite'

const server = await createServer({ server: { host: '127.0.0.1' } })
await server.listen()
parentPort.postMessage(server.resolvedUrls.local[0])
