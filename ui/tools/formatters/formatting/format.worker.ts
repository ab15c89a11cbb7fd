import { format } from './format.ts'
import type { FormatOrder } from './orders.ts'

self.onmessage = ({ data }: MessageEvent<FormatOrder>) => self.postMessage(format(data))
