/** An OpenAPI file of so many operations, each with 30 fields. */
export function openApiFile(count: number) {
  const properties = Object.fromEntries(
    Array.from({ length: 15 }, (_, index) => [
      `field${index}`,
      { type: 'string', description: `What field ${index} means`, example: `value ${index}` },
    ]),
  )
  const content = { 'application/json': { schema: { type: 'object', properties } } }
  const operation = (index: number) => ({
    put: {
      tags: [`Area ${index % 40}`],
      summary: `Change ${index}`,
      description: 'Changes one thing and answers it.',
      requestBody: { content },
      responses: { 200: { content }, 404: { description: 'Unknown' } },
    },
  })
  return {
    openapi: '3.0.3',
    info: { title: 'Large', version: '1' },
    paths: Object.fromEntries(
      Array.from({ length: count }, (_, index) => [`/imported/${index}/{id}`, operation(index)]),
    ),
  }
}
