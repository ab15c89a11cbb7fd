import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { type XmlRowKind, xmlKindLabel } from '../../model/xml/nodeRows.ts'
import './XmlKind.css'

interface XmlKindProps {
  readonly kind: XmlRowKind
  /** Where the name of the kind would be too long. */
  readonly short?: string
  readonly className?: string
}

export function XmlKind({ kind, short = xmlKindLabel(kind), className }: XmlKindProps) {
  return (
    <span className={joinClassNames('docs-xml-kind', `docs-xml-kind-${kind}`, className)}>
      {short}
    </span>
  )
}
