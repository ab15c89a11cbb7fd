import { type AnswerBody, readAnswerBody } from './answerBody.ts'

self.onmessage = ({ data }: MessageEvent<AnswerBody>) => self.postMessage(readAnswerBody(data))
