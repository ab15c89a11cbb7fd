import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { projectRoot, run, setUpPackages } from './setup.mjs'

setUpPackages()
run('vite', ['build', '--logLevel', 'warn'])
run('rolldown', ['-c', '--logLevel', 'warn'])
await import(pathToFileURL(join(projectRoot, 'dist/backend/backend.js')).href)
