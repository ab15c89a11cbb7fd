import { isPlainObject } from '../../../contract/json/exactJson.ts'
import { translate } from '../../core/language/translate.ts'

export interface JsonStructureCounts {
  readonly objectCount: number
  readonly arrayCount: number
  readonly keyCount: number
  /** Texts, numbers, booleans and nulls. */
  readonly valueCount: number
  /** The value itself is at depth 1. */
  readonly maxDepth: number
}

export interface ApiSpecDetection {
  readonly label: string
  readonly description: string
  /** `strong`: the document names its version; `soft`: it looks like one. */
  readonly tone: 'strong' | 'soft'
}

/** Counts level by level, so that no depth is too much. */
export function countJsonStructure(value: unknown): JsonStructureCounts {
  const counts = { objectCount: 0, arrayCount: 0, keyCount: 0, valueCount: 0, maxDepth: 0 }
  for (let level: unknown[] = [value]; level.length > 0; counts.maxDepth += 1) {
    const nextLevel: unknown[] = []
    for (const item of level) {
      if (Array.isArray(item)) {
        counts.arrayCount += 1
        for (const inner of item) nextLevel.push(inner)
      } else if (isPlainObject(item)) {
        const members = Object.values(item)
        counts.objectCount += 1
        counts.keyCount += members.length
        for (const member of members) nextLevel.push(member)
      } else {
        counts.valueCount += 1
      }
    }
    level = nextLevel
  }
  return counts
}

/** Tells an API specification among pasted JSON values. */
export function detectApiSpec(value: unknown): ApiSpecDetection | null {
  if (!isPlainObject(value)) return null
  const openApiVersion = readVersion(value.openapi)
  if (openApiVersion) {
    return {
      label: `OpenAPI ${openApiVersion}`,
      description: translate(
        'paths, components, responses 구조를 Quorvane 문서함으로 이어갈 수 있는 API 스펙입니다.',
      ),
      tone: 'strong',
    }
  }
  const swaggerVersion = readVersion(value.swagger)
  if (swaggerVersion) {
    return {
      label: `Swagger ${swaggerVersion}`,
      description: translate(
        'Swagger 문서를 정리한 뒤 워크스페이스에서 배포 문서와 변경 이력으로 관리할 수 있습니다.',
      ),
      tone: 'strong',
    }
  }
  if (isPlainObject(value.info) && Array.isArray(value.item)) {
    return {
      label: 'Postman Collection',
      description: translate(
        '컬렉션 JSON을 확인했습니다. API 문서화와 테스트 흐름으로 이어가기 좋은 입력입니다.',
      ),
      tone: 'soft',
    }
  }
  if (isPlainObject(value.info) && isPlainObject(value.paths)) {
    return {
      label: translate('API spec 후보'),
      description: translate('paths와 info 구조가 있어 API 명세서로 정리할 가능성이 높습니다.'),
      tone: 'soft',
    }
  }
  return null
}

function readVersion(value: unknown): string {
  return typeof value === 'string' ? value.trim() : ''
}
