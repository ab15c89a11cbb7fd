import { expect, it } from 'vitest'
import { createErrorResponseCard } from '../../model/newRows.ts'
import { toFieldEditRows, toHeaderEditRows, toParamEditRows } from '../../model/rows.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { applyKeyNaming, collectKeyNameChanges, convertKeyPath } from './keyNames.ts'

it.each([
  ['userID', 'camel', 'userId'],
  ['userID', 'constant', 'USER_ID'],
  ['user_id', 'pascal', 'UserId'],
  ['getXMLResponseCode', 'kebab', 'get-xml-response-code'],
  ['SHA256', 'snake', 'sh_a256'],
  ['2fa_code', 'pascal', '2faCode'],
  ['이름Id', 'camel', '이름Id'],
  ['이름Id', 'snake', '이름_id'],
  ['größe_änderung', 'camel', 'größeÄnderung'],
  [' items[0].item_id ', 'camel', 'items[0].itemId'],
  [' $ ', 'snake', '$'],
  ['-1', 'camel', '-1'],
  [' ', 'snake', ' '],
] as const)('%j in the style %s is %j', (name, style, converted) => {
  expect(convertKeyPath(name, style)).toBe(converted)
})

it('renames what the preview lists, and the path with its parameters', () => {
  const fields = toFieldEditRows([{ id: 1, fieldName: 'c_d', exampleValue: 'e_f' }])
  const form = aDocumentForm({
    // The first one takes the name that the second gives up.
    endpointTemplate: '/a_b/{a_b}/{AB}',
    pathParams: toParamEditRows([
      { id: 1, keyName: 'a_b' },
      { id: 2, keyName: 'AB' },
    ]),
    queryParams: toParamEditRows([{ id: 1, keyName: 'Page' }]),
    headers: toHeaderEditRows([{ id: 1, keyName: 'Content-Type' }]),
    requestBodyFields: fields,
    responseFields: fields,
    errorResponses: [' 404 ', ''].map((statusCode) => ({
      ...createErrorResponseCard(),
      statusCode,
      fields,
    })),
  })
  const changes = collectKeyNameChanges(form, 'pascal')
  expect(changes.map(({ section, after }) => `${section}: ${after}`)).toEqual([
    '경로 파라미터: AB',
    '경로 파라미터: Ab',
    '요청 본문: CD',
    '성공 응답: CD',
    '404 오류 응답: CD',
    '오류 응답 2: CD',
  ])
  expect(new Set(changes.map(({ id }) => id)).size).toBe(changes.length)

  const renamed = [{ name: 'CD', example: 'e_f' }]
  const converted = applyKeyNaming(form, 'pascal')
  expect(converted).toMatchObject({
    endpointTemplate: '/a_b/{AB}/{Ab}',
    pathParams: [{ key: 'AB' }, { key: 'Ab' }],
    headers: [{ key: 'Content-Type' }],
    requestBodyFields: renamed,
    responseFields: renamed,
    errorResponses: [{ fields: renamed }, { fields: renamed }],
  })
  expect(converted.queryParams).toBe(form.queryParams)
})
