import { expect, test } from 'vitest'
import { gitVersionComment, isCommentOfFile, withReplacedEdits } from './versionComments.ts'

test.each([
  ['OpenAPI 가져오기', true],
  [withReplacedEdits('OpenAPI 가져오기', ['문서 설명']), true],
  [withReplacedEdits('Postman 가져오기', []), true],
  [withReplacedEdits(gitVersionComment('main · 4f2c91a'), ['문서 설명']), true],
  ['OpenAPI 가져오기 뒤에 설명을 고쳤습니다', false],
  ['독자에게', false],
])('that a file wrote "%s" is %s', (comment, isOfFile) => {
  expect(isCommentOfFile(comment)).toBe(isOfFile)
})
