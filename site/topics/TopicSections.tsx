/*
 * Renders the sections between the hero and the closing call of a topic page, purely from the
 * topic's content and without state. Each section takes its own part of the topic and sets a
 * Heading over it. A click on a picture builds a Picture here and hands it to `onEnlarge`, so the
 * parent only has to keep and show it. List entries are keyed by their title, and table rows by
 * their `before` text, so these must be unique within a list.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '../../ui/core/components/Badge.tsx'
import type { SectionHead, Topic } from '../content/topics/landingPage.ts'
import type { Picture, ScreenshotName } from '../screenshots/index.ts'
import { ScreenshotButton } from '../screenshots/Screenshot.tsx'

interface SectionProps {
  readonly topic: Topic
}

/**
 * Kept apart from SectionProps, because Outcomes and Comparison have no pictures to enlarge.
 */
interface Enlarging {
  readonly onEnlarge: (picture: Picture) => void
}

/**
 * Picked by position: the first outcome is blue, the third amber. The list must be at least as
 * long as the outcomes of a topic, since a fourth would get the class "is-undefined".
 */
const OUTCOME_TONES = ['blue', 'emerald', 'amber']

/**
 * `value` serves as the head as well, since it carries title and lead beside its outcomes. The
 * icon arrives as a component and is renamed to `Icon`, because JSX takes a lower-case tag for an
 * HTML element.
 */
export function Outcomes({ topic: { value } }: SectionProps) {
  return (
    <section className="qv-section is-band">
      <div className="qv-shell">
        <Heading eyebrow={value.eyebrow} head={value} />
        <div className="qv-columns is-plain">
          {value.outcomes.map(({ icon: Icon, title, description }, index) => (
            <div key={title} className="qv-column">
              <span className={`qv-tone is-${OUTCOME_TONES[index]}`}>
                <Icon />
              </span>
              <h3>{title}</h3>
              <p>{description}</p>
            </div>
          ))}
        </div>
      </div>
    </section>
  )
}

/**
 * The step numbers come from the order of the list: index 0 reads "STEP 1", so moving a step
 * renumbers the rest. The picture is the workflow's own, but its title is the topic's imageTitle,
 * the same one the hero uses.
 */
export function Workflow({ topic: { workflow, imageTitle }, onEnlarge }: SectionProps & Enlarging) {
  return (
    <section className="qv-section">
      <div className="qv-shell">
        <Heading eyebrow={workflow.eyebrow} head={workflow} />
        <div className="qv-workflow">
          <ol className="qv-steps">
            {workflow.steps.map(({ icon: Icon, title, description }, index) => (
              <li key={title}>
                <span>
                  <Icon />
                  {`STEP ${index + 1}`}
                </span>
                <h3>{title}</h3>
                <p>{description}</p>
              </li>
            ))}
          </ol>
          <TitledPicture image={workflow.image} title={imageTitle} onEnlarge={onEnlarge}>
            {workflow.imageBadge} · <strong>{imageTitle}</strong>
            <Badge className="qv-workflow-basis">운영 기준</Badge>
          </TitledPicture>
        </div>
      </div>
    </section>
  )
}

/**
 * The eyebrow and the column heads are the same for all topics; only the heading and the rows come
 * from the content. `scope="col"` lets a screen reader name the column with each cell.
 */
export function Comparison({ topic: { comparison } }: SectionProps) {
  return (
    <section className="qv-section is-band">
      <div className="qv-shell qv-split">
        <Heading eyebrow="기존 방식과 비교" head={comparison} />
        <table className="qv-compare">
          <thead>
            <tr>
              <th scope="col">기존 방식</th>
              <th scope="col">Quorvane</th>
            </tr>
          </thead>
          <tbody>
            {comparison.rows.map(({ before, after }) => (
              <tr key={before}>
                <td>{before}</td>
                <td>
                  <span>
                    <Check />
                    {after}
                  </span>
                </td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </section>
  )
}

/**
 * Uses ScreenshotButton directly instead of TitledPicture, because here the title and description
 * stand below the picture as a heading and a paragraph, not as a caption.
 */
export function Screens({ topic: { screens }, onEnlarge }: SectionProps & Enlarging) {
  return (
    <section className="qv-section">
      <div className="qv-shell">
        <Heading eyebrow="실제 화면 기반" head={screens} />
        <div className="qv-screens">
          {screens.items.map(({ image, title, description }) => {
            // Made once so that the small and the enlarged picture carry the same alternative
            // text. The bare title travels beside it in the Picture.
            const alt = `Quorvane ${title} 화면`
            return (
              <div key={title} className="qv-shot">
                <ScreenshotButton
                  image={image}
                  alt={alt}
                  label={`${title} 화면 크게 보기`}
                  onClick={() => onEnlarge({ image, alt, title })}
                />
                <h3>{title}</h3>
                <p>{description}</p>
              </div>
            )
          })}
        </div>
      </div>
    </section>
  )
}

interface TitledPictureProps extends Enlarging {
  readonly image: ScreenshotName
  readonly title: string
  /**
   * Lazy unless told otherwise, which suits pictures further down; the hero asks for "eager".
   */
  readonly loading?: 'lazy' | 'eager'
  /** Its caption. */
  readonly children: ReactNode
}

/**
 * The title serves as alternative text, as part of the button's label and as the title of the
 * enlarged picture. It is not added to the caption, so a caller that wants it visible has to put
 * it into the children, as the hero and Workflow do.
 */
export function TitledPicture({
  image,
  title,
  loading = 'lazy',
  onEnlarge,
  children,
}: TitledPictureProps) {
  return (
    <figure className="qv-shot">
      <ScreenshotButton
        image={image}
        alt={title}
        loading={loading}
        label={`${title} 크게 보기`}
        chip="크게 보기"
        onClick={() => onEnlarge({ image, title, alt: title })}
      />
      <figcaption>{children}</figcaption>
    </figure>
  )
}

/**
 * Gives each section its h2, under which the titles of outcomes, steps and screens follow as h3.
 * The eyebrow is passed separately from the head because Comparison and Screens use a fixed one,
 * while Outcomes and Workflow take theirs from the topic.
 */
function Heading({ eyebrow, head }: { readonly eyebrow: string; readonly head: SectionHead }) {
  return (
    <header className="qv-heading">
      <p className="qv-eyebrow is-words">{eyebrow}</p>
      <h2>{head.title}</h2>
      <p className="qv-lead">{head.lead}</p>
    </header>
  )
}
