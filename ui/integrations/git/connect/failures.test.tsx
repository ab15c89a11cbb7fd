import { afterEach, expect, test } from 'vitest'
import { ApiError } from '../../../core/http/apiError.ts'
import { setAppLanguage } from '../../../core/language/languageStore.ts'
import { translate } from '../../../core/language/translate.ts'
import { describeGitError } from './failures.ts'

const refused = (code: string, message = 'no') => new ApiError(message, 422, '', code)

afterEach(() => setAppLanguage('ko'))

test.each([
  [refused('GIT_OPENAPI_FILE_UNAVAILABLE'), 'openapiPath', '서로 다른 파일'],
  [refused('GIT_BRANCH_UNAVAILABLE'), 'branch', '먼저 Push'],
  [refused('GIT_BRANCH_UNAVAILABLE', 'OpenAPI 문법 오류'), 'openapiPath', 'paths 구성'],
  [new Error('분석할 소스 폴더가 없습니다.'), 'sourcePath', 'src/routes'],
  [refused('GIT_API_PATH_INVALID'), 'apiPathPrefix', '/로 시작'],
  [refused('GIT_PERMISSION_DENIED'), null, '다시 승인'],
  [refused('GIT_REPOSITORY_UNAVAILABLE'), 'repository', 'Bitbucket'],
  [new Error('저장소, 브랜치 또는 OpenAPI 파일을 찾지 못했습니다.'), null, '실제 파일명'],
  ['a plain text', null, '아래 오류 내용'],
])('%s blames %s', (failure, field, hint) => {
  expect(describeGitError(failure)).toMatchObject({ field, hint: expect.stringContaining(hint) })
})

test('a translated text is recognised like its Korean one', async () => {
  await setAppLanguage('en')
  const english = translate('분석할 소스 폴더를 확인해 주세요')
  expect(english).not.toMatch(/[가-힣]/)
  expect(describeGitError(new Error(english))).toMatchObject({ field: 'sourcePath' })
})
