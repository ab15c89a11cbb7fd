import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { READING } from '../documents/importBases.ts'
import { toImportedFile } from './file.ts'
import { analyseOpenApi } from './openapi/analyse.ts'
import { readJsonOrYaml } from './source.ts'

test('a file that reads otherwise than before needs a higher READING, written here with its fingerprint', () => {
  const { operations } = toImportedFile(analyseOpenApi(readJsonOrYaml(FILE)), '미분류', false)
  const contents = operations.map((operation) => operation.stored().content).join('\n')
  const fingerprint = createHash('sha256').update(contents).digest('hex').slice(0, 16)
  expect({ READING, fingerprint }).toEqual({ READING: 7, fingerprint: 'e9dc08c8ecc816bc' })
})

const FILE = `
openapi: 3.1.0
info: { title: 상점, version: 1.0 }
servers: [{ url: https://shop.example/v1 }]
security: [{ login: [] }, { key: [] }]
paths:
  /orders/{orderId}:
    parameters:
      - { name: orderId, in: path, required: true, schema: { type: integer }, example: 7 }
    post:
      summary: |
        **Pay** an [order](https://shop.example/orders)

        In one or more parts.
      description: |
        Takes at most 10<sup>6</sup> won, see [the
        limits](https://shop.example/limits).

        > [!NOTE]
        > Send <token> again after a failure.

        | Code | Means   |
        |------|---------|
        | 100  | \`paid\`  |

        1. One
        2. Two
      deprecated: true
      parameters:
        - name: created
          in: query
          style: deepObject
          schema: { properties: { gte: { type: integer, description: <p>From <b>then</b> on</p> } } }
        - { name: ids, in: query, schema: { type: array, items: { type: integer }, default: [1, 2] } }
        - { name: X-Shop, in: header, required: true, schema: { type: string } }
        - { name: X-Trace, in: header, schema: { const: 1234567890123456789 } }
      requestBody:
        content:
          application/merge-patch+json:
            schema: { $ref: '#/components/schemas/Payment' }
      responses:
        '200': { description: Paid, content: { application/json: { schema: { $ref: '#/components/schemas/Payment' } } } }
        '402': { description: Too little, content: { application/json: { schema: { type: number, example: 5 } } } }
        '409': { description: "Already paid.\\n\\nOr *refunded*." }
        default: { description: Failed }
  /scans:
    put:
      operationId: addScan
      description: "<p>One of the \`scans\`, **never** null.</p>\\n<ul><li>**Note:**At <span>most</a> 5</li></ul>"
      requestBody:
        content:
          multipart/form-data:
            schema: { required: [scan, pages], properties: { pages: { items: { type: string } }, scan: { type: string, format: binary }, tags: { items: { type: string }, example: '["a"]' } } }
      responses: { 4XX: { description: Refused, content: { application/xml: { schema: { $ref: '#/components/schemas/Payment' } } } } }
  /forms:
    post:
      description: "As a form.\\n\\n        * One\\n        * Two"
      requestBody:
        content: { application/x-www-form-urlencoded: { schema: { type: string }, example: title=Pork&count=3 } }
      responses: { 201: { description: Sent, content: { application/json: { example: [{ id: null }], schema: { items: { oneOf: [{ properties: { name: {} } }, { properties: { id: {} } }] } } } } } }
  /pictures: { put: { requestBody: { content: { image/png: {} } } } }
components:
  securitySchemes:
    key: { type: apiKey, in: header, name: X-Key }
    login: { type: http, scheme: bearer, description: 'Ask [us](https://shop.example).' }
  schemas:
    Payment:
      allOf:
        - required: [amount]
          properties: { id: { type: string, readOnly: true }, pin: { type: string, writeOnly: true, minLength: 4, maxLength: 6 } }
        - properties:
            amount: { type: number, example: 10.50, description: 'Won, *without* taxes' }
            state: { enum: [OPEN, PAID], default: OPEN, deprecated: true }
            parts: { type: array, items: { $ref: '#/components/schemas/Payment' } }
            notes: { type: object, additionalProperties: { type: object, properties: { at: { type: string, format: date-time } } } }
            way: { oneOf: [{ properties: { card: { example: null } } }, { type: string }] }
        - properties: { amount: { example: 12.50 } }
`
