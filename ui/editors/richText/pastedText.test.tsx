import { getSchema } from '@tiptap/core'
import { expect, it } from 'vitest'
import { createGuideEditorExtensions } from './extensions.ts'
import { readPastedText } from './pastedText.ts'

const caret = getSchema(createGuideEditorExtensions(false)).topNodeType.createAndFill()?.resolve(1)

it.each([
  ['code', 'curl --request POST \\\n  --url a\n\n  --data b'],
  ['code', '\n{\n  "a": 1\n}\n'],
  ['code', 'paths:\n  /a/{id}:\n    get:\n      summary: A'],
  ['code', 'info:\n  description: |\n    ```\n    a\n    ```\n  title: A'],
  ['code', 'select (\n  a\n)\nfrom b -- 가'],
  ['code', '<a>\n  <b/>\n</a>'],
  ['code', '/**\n주문을 만든다.\n```\nf()\n```\n*/\nf({\n  a\n})'],
  ['code', 'r"""\nSends the order.\n"""\nf(\n  a\n)'],
  ['code', 'def send(order):\n    """Sends the order."""\n    return post(order)'],
  ['code', '<!--\n주문 목록\n-->\n<a>\n  <b/>\n</a>'],
  ['code', '## 환경 변수\nenv:\n  DB: x\n\n## 이미지\nimage:\n  - a'],
  ['text', 'Agenda:\n  Budget'],
  ['text', '일정:\n  시간: 10시'],
  ['text', 'Tasks (\n  - A\n  2. B)'],
  ['text', '{ a }\nb: c\n<d>'],
  ['text', '\n가\n'],
])('reads as %s: %j', (kind, text) => {
  const blocks = caret ? readPastedText(text, caret).content.content : []
  const lines = blocks.map((block) => block.textContent)
  expect(blocks[0]?.type.name).toBe(kind === 'code' ? 'codeBlock' : 'paragraph')
  expect(lines).toEqual(kind === 'code' ? [text.trim()] : text.split('\n'))
})

const json = '{\n  "a": "가"\n}'
const query = 'a = """\nselect (\n  b\n)\n"""'

it.each([
  ['회의', '- JSON 예시:', json, 'The new API answers this:', json, '끝'],
  ['A request, as it is sent:', `# 주문\ncurl --url a \\\n  --data-raw '${json}'\n\ncurl -I b`],
  ['## 요청', `응답: ${json}`, '4. 1. POST /orders 응답', json, '끝'],
  ['조회', query, '더 빠른 조회', query],
  ['## 설치', '    f({\n      a\n    })'],
])('reads only the code among notes as code: %j', (...parts) => {
  const blocks = caret ? readPastedText(parts.join('\n\n'), caret).content.content : []
  const shown = blocks.map(({ type, textContent }) => [type.name, textContent])
  const isCode = (part: string) => part.includes('\n')
  expect(shown).toEqual(parts.map((part) => [isCode(part) ? 'codeBlock' : 'paragraph', part]))
})

it('reads what stands between fences as code, and nothing else', () => {
  const text = `a\n\`\`\`\n\n## b (\n  c\n\n\`\`\`js\n  let d\n\n\`e\`\n\`\`\`\n\`\`\`f\`\`\`\n\`\`\`\n\n\`\`\`\n`
  const blocks = caret ? readPastedText(text, caret).content.content : []
  const shown = blocks.map(({ type, textContent }) => `${type.name}: ${textContent}`)
  expect(shown).toEqual([
    'paragraph: a',
    'paragraph: ```',
    'paragraph: ## b (',
    'paragraph:   c',
    'codeBlock:   let d\n\n`e`',
    'paragraph: ```f```',
  ])
})
