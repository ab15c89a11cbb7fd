import { fill } from '../base/text.ts'

/** Of a version that Git sync wrote. `origin` names branch, commit and the commit's title. */
export const gitVersionComment = (origin: string) => fill('Git 자동 승인 · {0}', origin)

export const isGitVersionComment = (comment: string) => comment.startsWith(gitVersionComment(''))
